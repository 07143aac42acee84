/*
 * Reads the files out of a post's content blocks, either as a list or as one file looked up by its
 * address. A block is either a link, which brings a name and metadata, or an embedded resource,
 * which brings its text. Addresses of project files are also taken apart into a folder and a path,
 * so that a linked file can be found among the project's own. Blocks of other types are passed
 * over.
 */
import { decodeUriText } from "#shared/helpers/values/decodeUriText.ts"
import type { PostContent } from "#shared/records/bots/BotProject.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { PROJECT_FILE_SCHEME } from "../room/wireText.ts"

interface FileMeta {
  readonly mimeType?: string
  /** In bytes. */
  readonly size?: number
}

/** A file that a post carries. */
export interface RoomFile extends FileMeta {
  readonly uri: string
  readonly name: string
  /** In the project's own files. */
  readonly path?: string
}

export interface RoomFileContent extends FileMeta {
  readonly name: string
  readonly content?: string
  /** On the web. */
  readonly url?: string
}

/** The files of a post, in its order. */
export const roomFilesOf = (content: readonly PostContent[]): readonly RoomFile[] =>
  content.flatMap((block): RoomFile | readonly [] => {
    if (block.type === "resource_link") {
      const { uri, name, mimeType, size } = block
      const path = roomFilePathOf(uri)
      // The path is left out, not set to null, when the address isn't one of a project file. An
      // empty name falls back to the address.
      return { uri, name: name || uri, ...(path !== null && { path }), ...withMeta(mimeType, size) }
    }
    if (block.type !== "resource") return []
    const { uri, mimeType, text } = block.resource
    return { uri, name: nameOfUri(uri), ...withMeta(mimeType, utf8Size(text)) }
  })

/** One file, as the post itself carries it. */
export function roomFileContentOf(content: readonly PostContent[], uri: string): RoomFileContent {
  // The first block with this address wins. A link yields no content here, and a url only if it is
  // a web address.
  for (const block of content) {
    if (block.type === "resource" && block.resource.uri === uri) {
      const { mimeType, text } = block.resource
      return { name: nameOfUri(uri), content: text, ...withMeta(mimeType, utf8Size(text)) }
    }
    if (block.type === "resource_link" && block.uri === uri) {
      const { name, mimeType, size } = block
      return {
        name: name || uri,
        ...(isWebUri(uri) && { url: uri }),
        ...withMeta(mimeType, size)
      }
    }
  }
  throw new Error(`This message carries no file ${uri}.`)
}

/** Which project's file an address names, and which of them. Null for every other address. */
export function parseProjectFileUri(
  uri: string
): { readonly folder: string; readonly path: string } | null {
  if (!uri.startsWith(PROJECT_FILE_SCHEME)) return null
  try {
    // Split before decoding, so an encoded slash in the first step stays part of the folder.
    // "alpha/docs/a%20b.md" gives the folder "alpha" and the path "docs/a b.md".
    const [folder = "", ...steps] = uri
      .slice(PROJECT_FILE_SCHEME.length)
      .split("/")
      .map(decodeURIComponent)
    const path = steps.join("/")
    return folder !== "" && isDocumentsPath(path) ? { folder, path } : null
  } catch {
    // decodeURIComponent throws on a malformed escape such as "%E0%"; such an address names no
    // file.
    return null
  }
}

const roomFilePathOf = (uri: string): string | null => parseProjectFileUri(uri)?.path ?? null

/**
 * Compares with null and not by truthiness, so a size of 0 is kept for an empty text.
 */
const withMeta = (
  mimeType: string | null | undefined,
  size: number | null | undefined
): FileMeta => ({ ...(mimeType != null && { mimeType }), ...(size != null && { size }) })

function nameOfUri(uri: string): string {
  // The last step that isn't empty, without query or fragment: "docs/notes.txt?v=2" gives
  // "notes.txt", and "docs/old/" gives "old".
  const name = uri.split(/[?#]/)[0]!.split("/").findLast(Boolean)
  return name === undefined ? uri : decodeUriText(name)
}

/**
 * Bytes, not string length: "é" has length 1 but takes 2 bytes.
 */
const utf8Size = (text: string): number => new TextEncoder().encode(text).length

const isWebUri = (uri: string): boolean => /^https?:\/\//i.test(uri) && URL.canParse(uri)
