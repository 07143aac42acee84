import { createHash, createSign, generateKeyPairSync, randomBytes } from "node:crypto"

export interface Certificate {
  /** PEM. */
  readonly key: string
  readonly cert: string
  /** What the browser is told to trust: base64 of the public key's SHA-256. */
  readonly pin: string
}

const day = 86_400_000

/**
 * A certificate that only its pin vouches for, so its names do not matter. Written as DER by hand:
 * Node signs, but has no call that makes a certificate.
 */
export function selfSignedCertificate(now = Date.now()): Certificate {
  const { publicKey, privateKey } = generateKeyPairSync("ec", { namedCurve: "prime256v1" })
  const subjectKey = publicKey.export({ type: "spki", format: "der" })
  const serial = randomBytes(16)
  serial[0] = 1 // A serial number must not be negative.
  const name = sequence(set(sequence(objectId(0x55, 4, 3), utf8Text("desktop-shell"))))
  const toBeSigned = sequence(
    versionThree,
    integer(serial),
    signedWithSha256,
    name,
    sequence(time(now - day), time(now + 3650 * day)),
    name,
    subjectKey
  )
  const signature = createSign("sha256").update(toBeSigned).sign(privateKey)
  const certificate = sequence(toBeSigned, signedWithSha256, bits(signature))
  return {
    key: privateKey.export({ type: "pkcs8", format: "pem" }).toString(),
    cert: `-----BEGIN CERTIFICATE-----\n${certificate.toString("base64")}\n-----END CERTIFICATE-----\n`,
    pin: createHash("sha256").update(subjectKey).digest("base64")
  }
}

function element(tag: number, ...contents: Uint8Array[]): Buffer {
  const content = Buffer.concat(contents)
  return Buffer.concat([Buffer.from([tag, ...lengthBytes(content.length)]), content])
}

/** The browser refuses a length with a byte too many. */
function lengthBytes(length: number): number[] {
  if (length < 0x80) return [length]
  return length < 0x100 ? [0x81, length] : [0x82, length >> 8, length & 0xff]
}

const sequence = (...parts: Uint8Array[]) => element(0x30, ...parts)
const set = (...parts: Uint8Array[]) => element(0x31, ...parts)
const integer = (bytes: Uint8Array) => element(0x02, bytes)
const bits = (bytes: Uint8Array) => element(0x03, Buffer.from([0]), bytes)
const objectId = (...bytes: number[]) => element(0x06, Buffer.from(bytes))
const utf8Text = (text: string) => element(0x0c, Buffer.from(text))
/** Two digits for the year, as certificates before 2050 want it. */
const time = (date: number) =>
  element(
    0x17,
    Buffer.from(
      new Date(date)
        .toISOString()
        .replaceAll(/[-:T]|\.\d+/g, "")
        .slice(2)
    )
  )

const versionThree = element(0xa0, integer(Buffer.from([2])))
const signedWithSha256 = sequence(objectId(0x2a, 0x86, 0x48, 0xce, 0x3d, 4, 3, 2))
