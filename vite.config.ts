import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { albumServer } from './server/vite_plugin.js';
import { dropOldCode } from './tools/drop_old_code.js';
import { listApp } from './tools/list_app.js';
import { groups } from './tools/split_code.js';

export default defineConfig({
  appType: 'mpa',
  plugins: [react(), albumServer(), dropOldCode(), listApp()],
  optimizeDeps: {
    // Found only when the phone first draws or uploads a photo, they would reload the page.
    include: ['exifreader', 'mediabunny', '@noble/hashes/sha2.js', '@noble/hashes/utils.js'],
    // It finds its own files beside it.
    exclude: ['@sqlite.org/sqlite-wasm'],
  },
  // Vite's own list and the server's data, with the secrets of all accounts.
  server: {
    fs: {
      deny: [
        '.env',
        '.env.*',
        '*.{crt,pem,key,p12,pfx,cer,der}',
        '.npmrc',
        '.yarnrc.yml',
        '**/.git/**',
        '**/.data/**',
      ],
    },
  },
  build: {
    // The oldest web views.
    target: ['chrome111', 'ios16.4'],
    // An app that stays open during an update still loads the code of its own build.
    emptyOutDir: false,
    rolldownOptions: {
      // A slow machine is no fault that a newcomer should read of.
      checks: { bundlerTimings: false },
      input: ['index.html', 'app.html'],
      output: { codeSplitting: { groups } },
    },
  },
});
