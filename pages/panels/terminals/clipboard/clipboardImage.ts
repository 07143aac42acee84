import type { SivoPlatform } from "#shared/desktop/keybindings/index.ts"
import { MAX_CLIPBOARD_IMAGE_BYTES } from "#shared/desktop/modules/index.ts"
import { clipboardImageExtensions } from "#shared/desktop/terminal/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"

/** Keeps a picture as a file, and gives its absolute path. */
export interface ClipboardImageClient {
  readonly writeClipboardImage: (image: {
    readonly bytes: Uint8Array<ArrayBuffer>
    readonly mime: string
  }) => Promise<string>
  readonly platform: SivoPlatform
}

/** The type as the host knows it; null for pictures that it doesn't take. */
export function clipboardImageMime(type: string): string | null {
  const [mime = ""] = type.toLowerCase().split(";")
  return Object.hasOwn(clipboardImageExtensions, mime) ? mime : null
}

/** The type of a picture that can be kept; null for others. */
export function supportedImageType({ type, size }: Blob): string | null {
  return size <= MAX_CLIPBOARD_IMAGE_BYTES ? clipboardImageMime(type) : null
}

/** Makes a file of a picture and types its path, for the programs that take pictures by path. */
export async function writeClipboardImageFile(
  picture: Blob,
  mime: string,
  client: ClipboardImageClient,
  writePath: (text: string) => unknown
): Promise<boolean> {
  try {
    const bytes = new Uint8Array(await picture.arrayBuffer())
    const path = await client.writeClipboardImage({ bytes, mime })
    writePath(quoteTerminalPath(path, client.platform))
    return true
  } catch (error) {
    logFailure("Terminal clipboard image paste failed", error)
    return false
  }
}

/** As one word of a command, for the shells of the platform. */
export function quoteTerminalPath(path: string, platform: SivoPlatform): string {
  // File names on Windows hold no double quotes.
  return platform === "windows" ? `"${path}"` : `'${path.replaceAll("'", `'\\''`)}'`
}
