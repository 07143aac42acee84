import { createHmac, randomBytes, timingSafeEqual } from "node:crypto"
import { isAbsolute } from "node:path"
import { followLinksToLocalPath, UNC_PATH } from "./followLinksToLocalPath.ts"
import { isImagePath } from "./imageTypes.ts"

/** Addresses do not outlive the app. */
const secret = randomBytes(32)

/** Pages may ask for the address of any picture. What else came with a message, only this process signs. */
export type LocalFileKind = "picture" | "attachment"

/** The query by which a page gets the file at this path. Only this process can make one. */
export function signLocalPath(path: string, kind: LocalFileKind = "picture"): string {
  const sig = signatureOf(path, kind).toString("base64url")
  return new URLSearchParams({ path, sig, ...(kind === "attachment" && { kind }) }).toString()
}

export const kindOf = ({ searchParams }: URL): LocalFileKind =>
  searchParams.get("kind") === "attachment" ? "attachment" : "picture"

/** The real path of the file that a signed address names, or null. */
export async function absoluteFilePath(url: URL): Promise<string | null> {
  const path = url.searchParams.get("path")
  if (!path || !hasValidLocalPathSignature(url)) return null
  if (!isAbsolute(path) || path.includes("\0") || UNC_PATH.test(path)) return null
  const isGiven = (path: string) => kindOf(url) === "attachment" || isImagePath(path)
  if (!isGiven(path)) return null
  const realPath = await followLinksToLocalPath(path)
  return realPath && isGiven(realPath) ? realPath : null
}

function hasValidLocalPathSignature(url: URL): boolean {
  const path = url.searchParams.get("path")
  const given = Buffer.from(url.searchParams.get("sig") ?? "", "base64url")
  if (!path || given.length === 0) return false
  const expected = signatureOf(path, kindOf(url))
  return given.length === expected.length && timingSafeEqual(given, expected)
}

function signatureOf(path: string, kind: LocalFileKind): Buffer {
  return createHmac("sha256", secret).update(`${kind}\0${path}`).digest()
}
