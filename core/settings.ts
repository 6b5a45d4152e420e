/** The settings of a deployment, read from settings.json at the start. */
export interface Settings {
  controlCentre: {
    url: string
    /** The service account. Anybody with the app can read it. */
    loginname: string
    passwordsalt: string
  }
  /** The public demonstration account, and its clinic's code in the control centre. */
  demonstration: { customCode: string; LoginName: string; PasswordSalt: string }
  development: { on: boolean; system: string; url: string; LoginName: string; PasswordSalt: string }
  /** Names and details for the app's texts. */
  product: {
    name: string
    /** The brand before "管理系统" in the name of the messaging account. */
    brand: string
    maker: string
    telephone: string
    website: string
    /** The filing number below the account page. */
    filing: string
  }
  /**
   * The services for QR codes with which guests follow the clinic's messaging account: the source of access tokens and the
   * platform's two servers. Anybody with the app can read the service token.
   */
  followCode: { tokenService: string; serviceToken: string; platform: string; pictures: string }
  /**
   * The chat server for guests' messages, with an access token that all clinics share. Omitted by clinics without chat.
   * `line`: the address of the WebSocket, if it differs.
   */
  chat?: { url: string; token: string; line?: string }
  /** Web pages of the manufacturer. */
  links: { about: string; service: string; privacy: string }
  /** Videos for testing playback. */
  sampleVideos?: string[]
  /** The service for testing the camera and recorder. */
  trialUploads?: string
  /** The servers of the scripts in legacy/: production, debugging, and pictures. */
  legacy?: { RemoteHost: string; DebugHost: string; RemoteHostResource: string }
}

/** The development server can be omitted in production. */
export const settings = { development: { on: false } } as Settings

export async function readSettings(): Promise<void> {
  const reply = await fetch('settings.json', { cache: 'no-cache' })
  if (!reply.ok) throw new Error(`settings.json: ${reply.status}`)
  Object.assign(settings, await reply.json())
}
