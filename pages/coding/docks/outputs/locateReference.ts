import {
  decodeEscapes,
  fileResourceHref,
  isLocalAddress,
  isWebUrl,
  localFilePath,
  pathLocations,
  withFragmentInFileName
} from "#shared/desktop/links/index.ts"
import { moduleLinkTarget } from "../../../parts/links/index.ts"
import type { FileReference, Reference } from "./references.ts"

/** Where a session works, and what it can open. */
export interface LocationContext {
  readonly opensFiles: boolean
  /** The session's folder. */
  readonly workspace: URL | null
  /** The user's own folder; paths with "~" begin there. */
  readonly home: URL | null
}

export interface LocatedReference {
  readonly url: URL
  /** Two references with the same key mean the same thing. */
  readonly key: string
}

interface KeptLocation {
  readonly contextKey: string
  readonly located: LocatedReference | null
}

const keptLocations = new WeakMap<Reference, KeptLocation>()

export const contextKeyOf = ({ opensFiles, workspace, home }: LocationContext): string =>
  JSON.stringify([opensFiles, workspace?.href, home?.href])

export function locateReference(
  reference: Reference,
  context: LocationContext,
  contextKey: string
): LocatedReference | null {
  const kept = keptLocations.get(reference)
  if (kept?.contextKey === contextKey) return kept.located
  const url = referenceUrl(reference, context)
  const located = url && { url, key: outputKey(url) }
  keptLocations.set(reference, { contextKey, located })
  return located
}

/** A place in a page is no other page. */
function outputKey(url: URL): string {
  const { href, hash } = url
  return hash === "" ? href : href.slice(0, -hash.length)
}

/** An address of the app's own coding pages. */
const isCodeLink = (href: string): boolean => /^\/code(?:[/?#]|$)/.test(href)

// oxlint-disable-next-line no-control-regex -- they are what is looked for
const CONTROL_CHARACTER = /[\u0000-\u001F\u007F-\u009F]/

export function referenceUrl(reference: Reference, context: LocationContext): URL | null {
  const { opensFiles } = context
  const workspace = context.workspace ? localFilePath(context.workspace) : null
  if (reference.type !== "mention") {
    return opensFiles ? toolFileUrl(reference.path, workspace) : null
  }
  const { href } = reference
  if (isCodeLink(href) || CONTROL_CHARACTER.test(decodeEscapes(href))) return null
  const target = moduleLinkTarget(href, { opensFiles, workspace, home: context.home })
  if (target.kind !== "url") return null
  const { url } = target
  if (isWebUrl(url)) return url
  return url.protocol === "file:" && opensFiles ? withoutPlace(url) : null
}

/** The file of an address that also names lines in it. */
const withoutPlace = (url: URL): URL =>
  pathLocations(withFragmentInFileName(url)).at(-1)?.url ?? url

const toolFileUrl = (path: string, workspace: string | null): URL | null =>
  URL.parse(fileResourceHref(path, workspace ?? undefined) ?? "")

/** Files that people look at, in contrast to those that programs read. */
export const OUTPUT_EXTENSIONS: ReadonlySet<string> = new Set(
  [
    "md txt pdf html htm csv tsv json",
    "png jpg jpeg gif webp avif svg",
    "mp3 wav ogg mp4 webm mov",
    "docx xlsx pptx odt ods odp rtf zip"
  ].flatMap((extensions) => extensions.split(" "))
)

/**
 * Whether something that a session names is an output of it. `lastFileOperation` is what the session did last
 * to that place.
 */
export function isOutput(
  reference: Reference,
  url: URL,
  lastFileOperation: FileReference["type"] | undefined,
  { opensFiles, workspace }: LocationContext
): boolean {
  if (url.protocol !== "file:") return opensFiles && isLocalAddress(url.hostname)
  if (!workspace || isInside(url, workspace)) return false
  if (lastFileOperation === "deleted_file") return false
  return (
    reference.type === "created_file" ||
    lastFileOperation === "created_file" ||
    OUTPUT_EXTENSIONS.has(extensionOf(url))
  )
}

const isInside = (url: URL, folder: URL): boolean =>
  `${comparablePath(url)}/`.startsWith(`${comparablePath(folder)}/`)

function comparablePath({ pathname }: URL): string {
  const path = decodeEscapes(pathname).replace(/\/+$/, "")
  // The names of a drive mean the same in capitals.
  return /^\/[a-z]:/i.test(path) ? path.toLowerCase() : path
}

const extensionOf = ({ pathname }: URL): string =>
  /\.([^./]+)$/.exec(pathname)?.[1]?.toLowerCase() ?? ""
