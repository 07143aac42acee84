/*
 * Reads the payload of a compact JWT without checking its signature. The text is split at its
 * dots, the middle part decoded to bytes, then to strict UTF-8 and JSON, and what is no object
 * becomes null. The claims are then picked one by one.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"

const notBase64Url = /[^A-Za-z0-9_-]/

/** RFC 4648, section 5, without padding. Null for any other text. */
export function decodeBase64UrlToBytes(text: string): Uint8Array | null {
  // Four characters carry three bytes, so a rest of two or three still makes whole bytes, while a
  // single one holds just 6 bits. Buffer.from would skip foreign characters silently, hence the
  // test first.
  if (text === "" || notBase64Url.test(text) || text.length % 4 === 1) return null
  return Uint8Array.from(Buffer.from(text, "base64url"))
}

/** What a compact token says, whoever wrote it. */
export function decodeJwtPayload(token: string): Readonly<Record<string, unknown>> | null {
  const [, payload = "", ...rest] = token.split(".")
  // Exactly three parts: "a.b" leaves a rest of 0 and "a.b.c.d" one of 2, and both give null.
  const bytes = rest.length === 1 ? decodeBase64UrlToBytes(payload) : null
  if (!bytes) return null
  try {
    const value: unknown = JSON.parse(new TextDecoder("utf-8", { fatal: true }).decode(bytes))
    return isRecord(value) ? value : null
  } catch {
    return null
  }
}

export interface JwtClaims {
  readonly sub?: string
  /** Seconds since 1970. */
  readonly exp?: number
  readonly iss?: string
  readonly aud?: string | readonly string[]
  readonly azp?: string
  readonly nonce?: string
}

/** No proof of anything: the client that received the token has checked it. */
export function decodeJwtClaims(token: string): JwtClaims | null {
  const payload = decodeJwtPayload(token)
  if (!payload) return null
  const { sub, exp, iss, aud, azp, nonce } = payload
  // A claim of the wrong type is left out and the others stay, so callers must expect each to be
  // absent.
  return {
    ...(isFilled(sub) && { sub }),
    ...(Number.isFinite(exp) && { exp: exp as number }),
    ...(isFilled(iss) && { iss }),
    ...((isText(aud) || (Array.isArray(aud) && aud.every(isText))) && { aud }),
    ...(isFilled(azp) && { azp }),
    ...(isText(nonce) && { nonce })
  }
}

const isText = (value: unknown): value is string => typeof value === "string"
const isFilled = (value: unknown): value is string => isText(value) && value !== ""
