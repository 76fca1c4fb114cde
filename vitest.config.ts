import { fileURLToPath } from 'node:url'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'
import { routeTable } from './tools/vitePlugins'

// The framework's own plugins only run under its command line; logic is tested without them.
export default defineConfig({
  plugins: [routeTable()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  test: {
    include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'tools/**/*.test.ts'],
    setupFiles: ['tests/uniStub.ts'],
    env: loadEnv('test', '.', 'VITE_'),
    // What the app logs is of use only where something fails.
    silent: 'passed-only',
    // Other work on the machine shall not fail a test.
    testTimeout: 30_000,
  },
})
