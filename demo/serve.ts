/*
 * Starts the demo with the built app and prints its address, accounts and SMS code.
 */
import { fileURLToPath } from 'node:url'
import { startDemo } from '.'
import { smsCode } from './operations/account'
import { clinicName } from './seed'

/**
 * A missing, non-numeric or zero PORT falls back to 8080.
 */
const demo = await startDemo({
  port: Number(process.env.PORT) || 8080,
  appDir: fileURLToPath(new URL('../dist', import.meta.url)),
})

console.log(`
演示诊所已启动：${demo.url}

  系统名称　${clinicName}
${demo.signIns.map(({ LoginName, PasswordSalt, who }) => `  ${LoginName.padEnd(10)} ${PasswordSalt}　${who}`).join('\n')}
  短信验证码　${smsCode}
`)
