import { createCipheriv, createDecipheriv, randomBytes } from "node:crypto"

export const sealKeyBytes = 32
const ivBytes = 12
const tagBytes = 16

/** AES-256-GCM: random start value, check value, then the text. */
export function sealText(key: Uint8Array, text: string): Buffer {
  const iv = randomBytes(ivBytes)
  const cipher = createCipheriv("aes-256-gcm", key, iv)
  const sealed = Buffer.concat([cipher.update(text, "utf8"), cipher.final()])
  return Buffer.concat([iv, cipher.getAuthTag(), sealed])
}

/** Throws when the bytes were sealed with another key, or changed since. */
export function openSealed(key: Uint8Array, sealed: Uint8Array): string {
  const iv = sealed.subarray(0, ivBytes)
  const tag = sealed.subarray(ivBytes, ivBytes + tagBytes)
  const decipher = createDecipheriv("aes-256-gcm", key, iv, { authTagLength: tagBytes })
  decipher.setAuthTag(tag)
  const opened = [decipher.update(sealed.subarray(ivBytes + tagBytes)), decipher.final()]
  return Buffer.concat(opened).toString()
}
