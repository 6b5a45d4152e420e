/** What a deployment decides, read from settings.json when the app starts. */
export interface Settings {
  controlCentre: {
    url: string
    /** The service account. Everybody who has the app can read it. */
    loginname: string
    passwordsalt: string
  }
  demonstration: { customCode: string; LoginName: string; PasswordSalt: string }
  development: { on: boolean; url: string; LoginName: string; PasswordSalt: string }
  product: { name: string; [text: string]: string }
  links: Record<string, string>
}

export const settings = {} as Settings

export async function readSettings(): Promise<void> {
  const reply = await fetch('settings.json', { cache: 'no-cache' })
  if (!reply.ok) throw new Error(`settings.json: ${reply.status}`)
  Object.assign(settings, await reply.json())
}
