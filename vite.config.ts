import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { albumServer } from './server/vite_plugin.js';

export default defineConfig({
  plugins: [react(), albumServer()],
  build: {
    target: 'es2022',
    rolldownOptions: { input: ['index.html', 'app.html'] },
  },
});
