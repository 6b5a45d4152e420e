/** What a deployment decides, read from settings.json when the app starts. */
export interface Settings {
  controlCentre: {
    url: string
    /** The service account. Everybody who has the app can read it. */
    loginname: string
    passwordsalt: string
  }
  /** The account that everybody may try the app with, and its clinic's code at the control centre. */
  demonstration: { customCode: string; LoginName: string; PasswordSalt: string }
  development: { on: boolean; system: string; url: string; LoginName: string; PasswordSalt: string }
  /** Names and details that stand in the app's texts. */
  product: {
    name: string
    /** Stands before "管理系统" as the name of the messaging account. */
    brand: string
    maker: string
    telephone: string
    website: string
    /** The filing number shown below the account page. */
    filing: string
  }
  /**
   * Codes with which guests follow the clinic's messaging account: who hands out the account's access tokens, and the
   * messaging platform's two servers. Everybody who has the app can read the service token.
   */
  followCode: { tokenService: string; serviceToken: string; platform: string; pictures: string }
  /**
   * The server that guests' messages come through, with the access token that all clinics share. Clinics without chat
   * leave it out. `line`: where its live line is, if elsewhere.
   */
  chat?: { url: string; token: string; line?: string }
  /** The maker's pages on the web. */
  links: { about: string; service: string; privacy: string }
  /** What a phone's player is tried with. */
  sampleVideos?: string[]
  /** The service that a phone's camera and recorder are tried with. */
  trialUploads?: string
  /** The one server that the scripts in legacy/ know, another one to try them with, and where its pictures lie. */
  legacy?: { RemoteHost: string; DebugHost: string; RemoteHostResource: string }
}

/** A clinic's own app has no use for the development system and may leave it out. */
export const settings = { development: { on: false } } as Settings

export async function readSettings(): Promise<void> {
  const reply = await fetch('settings.json', { cache: 'no-cache' })
  if (!reply.ok) throw new Error(`settings.json: ${reply.status}`)
  Object.assign(settings, await reply.json())
}
