import { createSign, generateKeyPairSync, randomBytes } from "node:crypto"

/** In PEM. */
export interface Certificate {
  readonly key: string
  readonly cert: string
}

/**
 * A certificate for hosts that is its own authority, named after the first. Written as DER by hand: Node signs, but has no
 * call that makes a certificate.
 */
export function selfSignedCertificate(hosts: readonly string[]): Certificate {
  const { publicKey, privateKey } = generateKeyPairSync("ec", { namedCurve: "prime256v1" })
  const serial = randomBytes(16)
  serial[0] = 1 // A serial number must not be negative.
  const name = sequence(element(0x31, sequence(objectId(0x55, 4, 3), utf8Text(hosts[0]!))))
  const toBeSigned = sequence(
    versionThree,
    element(0x02, serial),
    signedWithSha256,
    name,
    always,
    name,
    publicKey.export({ type: "spki", format: "der" }),
    element(0xa3, sequence(validFor(hosts)))
  )
  const signature = createSign("sha256").update(toBeSigned).sign(privateKey)
  const certificate = sequence(toBeSigned, signedWithSha256, element(0x03, noByte, signature))
  return {
    key: privateKey.export({ type: "pkcs8", format: "pem" }).toString(),
    cert: `-----BEGIN CERTIFICATE-----\n${certificate.toString("base64")}\n-----END CERTIFICATE-----\n`
  }
}

function element(tag: number, ...contents: readonly Uint8Array[]): Buffer {
  const content = Buffer.concat(contents)
  const { length } = content
  const lengthBytes =
    length < 0x80 ? [length] : length < 0x100 ? [0x81, length] : [0x82, length >> 8, length & 0xff]
  return Buffer.concat([Buffer.from([tag, ...lengthBytes]), content])
}

const sequence = (...parts: readonly Uint8Array[]) => element(0x30, ...parts)
const objectId = (...bytes: readonly number[]) => element(0x06, Buffer.from(bytes))
const utf8Text = (text: string) => element(0x0c, Buffer.from(text))
/** The extension that lists the names; clients look nowhere else. */
const validFor = (hosts: readonly string[]) => {
  const names = hosts.map((host) => element(0x82, Buffer.from(host)))
  return sequence(objectId(0x55, 0x1d, 0x11), element(0x04, sequence(...names)))
}

const noByte = Buffer.from([0])
/** From 1950, in the form that such early dates must have, to the day that stands for no end. */
const always = sequence(
  element(0x17, Buffer.from("500101000000Z")),
  element(0x18, Buffer.from("99991231235959Z"))
)
const versionThree = element(0xa0, element(0x02, Buffer.from([2])))
const signedWithSha256 = sequence(objectId(0x2a, 0x86, 0x48, 0xce, 0x3d, 4, 3, 2))
