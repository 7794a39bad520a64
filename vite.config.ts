import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { albumServer } from './server/vite_plugin.js';

export default defineConfig({
  plugins: [react(), albumServer()],
  build: {
    // The oldest web views.
    target: ['chrome111', 'ios16.4'],
    rolldownOptions: { input: ['index.html', 'app.html'] },
  },
});
