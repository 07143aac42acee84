import { createHmac, randomBytes, timingSafeEqual } from "node:crypto"
import { isAbsolute } from "node:path"
import { followLinksToLocalPath, UNC_PATH } from "./followLinksToLocalPath.ts"
import { isImagePath } from "./imageTypes.ts"

/** Addresses do not outlive the app. */
const secret = randomBytes(32)

/** The query by which a page gets the picture at this path. Only this process can make one. */
export function signLocalPath(path: string): string {
  const sig = signatureOf(path).toString("base64url")
  return new URLSearchParams({ path, sig }).toString()
}

/** The real path of the picture that a signed address names, or null. */
export async function absoluteFilePath(url: URL): Promise<string | null> {
  const path = url.searchParams.get("path")
  if (!path || !hasValidLocalPathSignature(url)) return null
  if (!isAbsolute(path) || path.includes("\0") || UNC_PATH.test(path) || !isImagePath(path)) {
    return null
  }
  const realPath = await followLinksToLocalPath(path)
  return realPath && isImagePath(realPath) ? realPath : null
}

function hasValidLocalPathSignature({ searchParams }: URL): boolean {
  const path = searchParams.get("path")
  const given = Buffer.from(searchParams.get("sig") ?? "", "base64url")
  if (!path || given.length === 0) return false
  const expected = signatureOf(path)
  return given.length === expected.length && timingSafeEqual(given, expected)
}

function signatureOf(path: string): Buffer {
  return createHmac("sha256", secret).update(path).digest()
}
