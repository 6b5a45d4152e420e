/*
 * Sets the port and prints where the app runs and who can sign in. Importing it also installs a
 * process-wide handler for uncaught errors.
 */
import type { Demo } from '../demo'

export const port = Number(process.env.PORT || 8080)

process.on('uncaughtException', (error: NodeJS.ErrnoException) => {
  const taken = error.code === 'EADDRINUSE' || /already in use/.test(error.message)
  console.error(taken ? `Port ${port} is in use. Another one: PORT=${port + 1} npm start` : error)
  // With a handler in place Node.js no longer exits by itself after such an error.
  process.exit(1)
})

export function welcome(url: string, { systemName, signIns }: Demo) {
  console.log(`\nThe app is at ${url}\n\nTap 正式使用, enter ${systemName}, and sign in with one of these names and its password:`)
  for (const { LoginName, PasswordSalt, who } of signIns) console.log(`  ${LoginName.padEnd(12)}${PasswordSalt.padEnd(10)}${who}`)
}
