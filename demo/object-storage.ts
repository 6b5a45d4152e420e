/*
 * Issues temporary credentials and accepts form uploads whose policy is signed with them. An
 * upload passes the checks of file and key, then of credentials, signature, expiry and policy
 * conditions, and only then enters the shared map of objects. The first check that fails decides
 * the reply, an XML error with 400 or 403. Credentials must come from the same instance, which
 * keeps them in memory.
 */
import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { isFileName, storedFile, type StoredFile } from './stored-files'

interface Credentials {
  AccessKeyId: string
  AccessKeySecret: string
  SecurityToken: string
  Expiration: string
}

/**
 * Either a rule such as ['starts-with', '$key', 'tmp/'], or an object whose entries name fields
 * and the values they must have.
 */
type Condition = readonly unknown[] | Readonly<Record<string, unknown>>

/** Object storage that accepts form uploads with temporary credentials. */
export class ObjectStorage {
  readonly #credentials = new Map<string, Credentials>()

  constructor(
    private readonly objects: Map<string, StoredFile>,
    private readonly now: () => Date,
  ) {}

  /**
   * The credentials last 3,600,000 ms: issued at 08:00, they expire at 09:00.
   */
  issueCredentials(): Credentials {
    const secret = () => randomBytes(18).toString('base64url')
    const credentials = {
      AccessKeyId: `STS.${secret()}`,
      AccessKeySecret: secret(),
      SecurityToken: secret(),
      Expiration: new Date(this.now().getTime() + 3_600_000).toISOString(),
    }
    this.#credentials.set(credentials.AccessKeyId, credentials)
    return credentials
  }

  async upload(form: FormData): Promise<Response> {
    // A missing field reads as an empty string, so the checks below needn't handle null.
    const field = (name: string) => String(form.get(name) ?? '')
    const file = form.get('file')
    const key = field('key')
    if (!(file instanceof File)) return refusal(400, 'InvalidArgument', 'The form has no file.')
    if (!isFileName(key)) return refusal(400, 'InvalidObjectName', 'The key is not valid.')
    const why = this.#refuses(field, file.size)
    if (why) return refusal(403, 'AccessDenied', why)
    this.objects.set(key, await storedFile(file, key))
    return new Response(null, { status: field('success_action_status') === '200' ? 200 : 204 })
  }

  /**
   * Returns the reason for a refusal, or undefined if the upload may go ahead.
   */
  #refuses(field: (name: string) => string, size: number): string | undefined {
    const credentials = this.#credentials.get(field('OSSAccessKeyId'))
    if (!credentials || credentials.SecurityToken !== field('x-oss-security-token')) return 'The access key is unknown.'
    const policy = field('policy')
    const signature = createHmac('sha1', credentials.AccessKeySecret).update(policy).digest()
    const given = Buffer.from(field('signature'), 'base64')
    // timingSafeEqual throws on unequal lengths, so these are compared first: 'AAAA' decodes to 3
    // bytes, a SHA-1 digest has 20.
    if (given.length !== signature.length || !timingSafeEqual(given, signature)) return 'The signature does not match.'

    const { expiration, conditions } = readPolicy(policy)
    const now = this.now().getTime()
    if (!(Date.parse(credentials.Expiration) > now)) return 'The credentials have expired.'
    // An unreadable date parses to NaN, and NaN > now is false, so the negation refuses it. With
    // <= it would pass.
    if (!(Date.parse(expiration) > now)) return 'The policy has expired.'
    const broken = conditions.find((condition) => !holds(condition, field, size))
    return broken && `The policy's condition ${JSON.stringify(broken)} is not met.`
  }
}

function readPolicy(text: string): { expiration: string; conditions: readonly Condition[] } {
  try {
    const policy = JSON.parse(Buffer.from(text, 'base64').toString()) as { expiration?: unknown; conditions?: unknown }
    if (Array.isArray(policy.conditions)) return { expiration: String(policy.expiration), conditions: policy.conditions }
  } catch {
    // An unreadable policy counts as expired, see below.
  }
  return { expiration: '', conditions: [] }
}

function holds(condition: Condition, field: (name: string) => string, size: number): boolean {
  if (!Array.isArray(condition)) {
    // A bucket entry is accepted whatever its value. The comparison is strict, so a value that
    // isn't text is never met.
    return Object.entries(condition).every(([name, value]) => name === 'bucket' || field(name) === value)
  }
  const [rule, first, second] = condition as unknown[]
  // Turns '$key' into 'key'. For a length range, first is the lower limit and this value goes
  // unused.
  const value = field(String(first).replace(/^\$/, ''))
  // Both limits are inclusive: with 0 and 3, a file of 3 bytes passes and one of 4 doesn't.
  if (rule === 'content-length-range') return size >= Number(first) && size <= Number(second)
  if (rule === 'starts-with') return value.startsWith(String(second))
  if (rule === 'eq') return value === second
  // An unknown rule counts as broken, so the upload is refused instead of the rule being skipped.
  return false
}

function refusal(status: number, code: string, message: string): Response {
  // The message can quote a condition from the policy, whose signs would otherwise break the XML.
  const text = message.replace(/[<&]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  const xml = `<?xml version="1.0" encoding="UTF-8"?>\n<Error><Code>${code}</Code><Message>${text}</Message></Error>`
  return new Response(xml, { status, headers: { 'Content-Type': 'application/xml' } })
}
