/*
 * Reads the package's list of content types and finds the type of a part in it. An entry for the
 * exact path goes before one for the extension, and a part with neither counts as plain bytes.
 */
import { createFinder } from "../base/createFinder.ts"
import { getAttr, getChild, getChildArray } from "../xml/readXml.ts"
import type { EntryMap } from "./EntryMap.ts"
import type {
  ContentTypeDefault,
  ContentTypeOverride,
  ContentTypes,
  PartPath
} from "./PackageGraph.ts"

export const CONTENT_TYPES_PART = "[Content_Types].xml"

export function readContentTypes(entries: Pick<EntryMap, "parse">): ContentTypes {
  const root = getChild(entries.parse(CONTENT_TYPES_PART)?.plain, "Types")
  return {
    defaults: getChildArray(root, "Default").flatMap((node) => {
      const extension = getAttr(node, "Extension")
      const contentType = getAttr(node, "ContentType")
      return extension === undefined || contentType === undefined
        ? []
        : [{ extension, contentType }]
    }),
    overrides: getChildArray(root, "Override").flatMap((node) => {
      // Part paths have no leading slash here: "/a/b.xml" becomes "a/b.xml", or no lookup would
      // match.
      const partName = getAttr(node, "PartName")?.replace(/^\//, "")
      const contentType = getAttr(node, "ContentType")
      return partName === undefined || contentType === undefined ? [] : [{ partName, contentType }]
    })
  }
}

export function resolveContentType(
  partPath: PartPath,
  defaults: readonly ContentTypeDefault[],
  overrides: readonly ContentTypeOverride[]
): string {
  // Only a dot in the last segment counts: "a.b/c" has no extension, "_rels/.rels" has "rels".
  const extension = /\.([^./]*)$/.exec(partPath)?.[1]
  const entry =
    findOverride(overrides, partPath) ??
    (extension === undefined ? undefined : findDefault(defaults, extension.toLowerCase()))
  return entry?.contentType ?? "application/octet-stream"
}

const findOverride = createFinder<ContentTypeOverride>(({ partName }) => partName)
/**
 * Lowered here and in the lookup, so that "PNG" serves "a.png".
 */
const findDefault = createFinder<ContentTypeDefault>(({ extension }) => extension.toLowerCase())
