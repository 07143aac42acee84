/*
 * Writes pasted image bytes to a file and gives back its path. A clipboard has a session folder of
 * its own inside a root shared by the whole module, and both are made when first needed. Disposing
 * removes the session folder and leaves the root.
 */
import { randomUUID } from "node:crypto"
import { mkdtemp, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { MAX_CLIPBOARD_IMAGE_BYTES } from "#shared/desktop/modules/index.ts"
import { clipboardImageExtensions } from "#shared/desktop/terminal/index.ts"
import { PrivateFolder } from "../PrivateFolder.ts"

export class ClipboardImageRefused extends Error {
  readonly code: "image_too_large" | "image_unsupported"

  constructor(code: ClipboardImageRefused["code"], message: string) {
    super(message)
    this.code = code
  }
}

export interface TerminalClipboard extends AsyncDisposable {
  /** Gives the absolute path of the picture's file. */
  readonly write: (bytes: Uint8Array, mime: string) => Promise<string>
}

const CLIPBOARD_ROOT_PREFIX = join(tmpdir(), "oska-clipboard-")

/** One for each run of the app. */
const root = new PrivateFolder(() => mkdtemp(CLIPBOARD_ROOT_PREFIX))

/**
 * Can be passed on without its object, since `get` is an arrow function bound to `root`.
 */
export const getClipboardRoot = root.get

/** Pasted pictures as files, since programs in a terminal can take only their paths. */
export function makeTerminalClipboard(): TerminalClipboard {
  // Going through `root.use` makes a new root as well if the old one has vanished.
  const folder = new PrivateFolder(() => root.use((path) => mkdtemp(join(path, "session-"))))
  return {
    async write(bytes, mime) {
      if (bytes.length > MAX_CLIPBOARD_IMAGE_BYTES) {
        throw new ClipboardImageRefused("image_too_large", "Clipboard image is too large")
      }
      const extension = clipboardImageExtensions[mime]
      if (!extension) {
        throw new ClipboardImageRefused("image_unsupported", "Clipboard image has an unknown type")
      }
      return folder.use(async (path) => {
        // Built inside the callback, so a second try names a file in the new folder.
        const file = join(path, `paste-${randomUUID()}.${extension}`)
        await writeFile(file, bytes, { mode: 0o600 })
        return file
      })
    },
    [Symbol.asyncDispose]: () => folder.remove()
  }
}
