import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

// The clinic's clock, wherever the tests run.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  plugins: [vue()],
  test: {
    include: ['**/*.test.ts'],
    exclude: ['node_modules/**', 'dist/**', 'journeys/**'],
    // The other checks run at the same time.
    testTimeout: 30_000,
  },
})
