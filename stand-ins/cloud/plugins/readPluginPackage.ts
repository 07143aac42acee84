/*
 * Turns the bytes of an uploaded ZIP into a checked plugin description, or throws a PluginRefusal
 * with a problem code and, for some problems, a culprit. The archive is gone through twice: a
 * first pass checks the paths, the sizes and the number of entries and unpacks nothing, a second
 * one unpacks just the manifest, the connector list and the Markdown files of components. These
 * become a map from path to text, and the components are read from it by the patterns in `texts`.
 * The second pass needs the first, whose paths tell which folder holds the plugin.
 */
import { strFromU8, unzipSync } from "fflate"
import { z } from "zod"
import { splitFrontMatter } from "#shared/helpers/front-matter/splitFrontMatter.ts"
import { withoutByteOrderMark } from "#shared/helpers/text-encoding/withoutByteOrderMark.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import type { PluginComponentKind } from "#shared/records/plugins/pluginComponentKinds.ts"
import { pluginComponentNameSchema } from "#shared/records/plugins/pluginIds.ts"
import {
  MAX_PLUGIN_UPLOAD_BYTES,
  type PluginUploadProblem,
  type PluginUploadRefusal
} from "#shared/records/plugins/pluginUpload.ts"
import type { PackageComponent, PluginPackage } from "./PluginPackage.ts"

/**
 * Directory entries count as well, since each accepted name is pushed to the list. The 1000th
 * entry still passes.
 */
const maxFiles = 1000
const maxContentsBytes = 50 * 1024 * 1024
const maxTextBytes = 256 * 1024

/** A file that is no plugin. */
export class PluginRefusal extends Error {
  readonly details: PluginUploadRefusal

  /**
   * Without a culprit the key is left out, not set to undefined. Names from an archive can be
   * long, hence the cut.
   */
  constructor(problem: PluginUploadProblem, culprit?: string) {
    super(problem)
    this.details = culprit === undefined ? { problem } : { problem, culprit: culprit.slice(0, 200) }
  }
}

const manifestSchema = z.object({
  name: pluginComponentNameSchema.toLowerCase(),
  displayName: z.string().trim().max(100).optional(),
  description: z.string().trim().max(1000).default(""),
  icon: z
    .union([
      z.object({ variant: z.string().max(20), glyph: z.string().max(20) }),
      z.object({ variant: z.string().max(20), pixels: z.array(z.string().length(16)).length(16) })
    ])
    .optional()
})

const connectorsSchema = z.record(
  pluginComponentNameSchema,
  z.looseObject({ description: z.string().max(1000).default("") })
)

/**
 * The capture group is the component's name and spans one folder level: skills/review/SKILL.md
 * gives "review", while skills/a/b/SKILL.md matches nothing and stays packed.
 */
const texts: readonly (readonly [kind: PluginComponentKind, path: RegExp])[] = [
  ["skill", /^skills\/([^/]+)\/SKILL\.md$/],
  ["command", /^commands\/([^/]+)\.md$/],
  ["agent", /^agents\/([^/]+)\.md$/]
]

/** Reads the ZIP file of a plugin's folder, or of what is in the folder. */
export function readPluginPackage(zip: Uint8Array): PluginPackage {
  const files = readTextFiles(zip)
  const manifestText = files.get("plugin.json")
  if (manifestText === undefined) throw new PluginRefusal("no_manifest")
  const { name, displayName, description, icon } = readJson(
    "plugin.json",
    manifestText,
    manifestSchema
  )
  const components = [...readTexts(files), ...readConnectors(files.get("connectors.json"))]
  if (components.length === 0) throw new PluginRefusal("no_components")
  // `||` also replaces a display name that trimming has left empty. The numeric order puts
  // "step-2" before "step-10".
  return {
    name,
    displayName: displayName || name,
    description,
    ...(icon && { icon }),
    components: components.toSorted((a, b) => a.name.localeCompare(b.name, "en", { numeric: true }))
  }
}

/** By their paths in the plugin's folder, the files that say something about it. */
function readTextFiles(zip: Uint8Array): ReadonlyMap<string, string> {
  if (zip.length > MAX_PLUGIN_UPLOAD_BYTES) throw new PluginRefusal("too_large")
  const folder = findFolder(listPaths(zip))
  const contents = unzip(zip, ({ name, originalSize }) => {
    // With the folder "notes/", the entry notes/commands/sum.md is tested as "commands/sum.md".
    // Other entries are passed over, not refused.
    if (!name.startsWith(folder) || !isRead(name.slice(folder.length))) return false
    // This limit is for files that are read. A bigger picture in the folder counts only towards
    // the total in listPaths.
    if (originalSize > maxTextBytes) throw new PluginRefusal("contents_too_large", name)
    return true
  })
  return new Map(
    Object.entries(contents).map(([path, bytes]) => [path.slice(folder.length), strFromU8(bytes)])
  )
}

const isRead = (path: string): boolean =>
  path === "plugin.json" ||
  path === "connectors.json" ||
  texts.some(([, pattern]) => pattern.test(path))

/** Looks at all names and sizes before anything is unpacked. */
function listPaths(zip: Uint8Array): readonly string[] {
  const paths: string[] = []
  let size = 0
  // Called for its filter alone: answering false for an entry keeps fflate from unpacking it.
  unzip(zip, ({ name, originalSize }) => {
    if (!staysInside(name)) throw new PluginRefusal("unsafe_path", name)
    size += originalSize
    if (size > maxContentsBytes) throw new PluginRefusal("contents_too_large")
    paths.push(name)
    if (paths.length > maxFiles) throw new PluginRefusal("too_many_files")
    return false
  })
  return paths
}

/**
 * One slash at the end is allowed, as directory entries have it. "skills/" passes, but "skills//"
 * still has an empty segment after the cut, and so does "/skills" at its start.
 */
const staysInside = (path: string): boolean =>
  !/[\\\p{Cc}]/u.test(path) &&
  !/^[a-z]:/i.test(path) &&
  path
    .replace(/\/$/, "")
    .split("/")
    .every((segment) => segment !== "" && segment !== "." && segment !== "..")

/** Whoever packs a folder has the folder itself in the archive. */
function findFolder(paths: readonly string[]): string {
  // A manifest at the top wins. Otherwise "demo/plugin.json" gives "demo/", and deeper ones are
  // not looked for. If there is none, the lookup in readPluginPackage ends in "no_manifest".
  if (paths.includes("plugin.json")) return ""
  const manifest = paths.find((path) => /^[^/]+\/plugin\.json$/.test(path))
  return manifest?.slice(0, -"plugin.json".length) ?? ""
}

type Filter = NonNullable<NonNullable<Parameters<typeof unzipSync>[1]>["filter"]>

function unzip(zip: Uint8Array, filter: Filter): Readonly<Record<string, Uint8Array>> {
  // What declares a small size is unpacked to that size only.
  const isZip = zip[0] === 0x50 && zip[1] === 0x4b
  // Empty input ends here too, because its first byte is undefined.
  if (!isZip) throw new PluginRefusal("not_a_zip")
  try {
    return unzipSync(zip, { filter })
  } catch (error) {
    // The filters throw their refusals through unzipSync. They have to pass unchanged, or
    // "unsafe_path" would reach the caller as "damaged".
    throw error instanceof PluginRefusal ? error : new PluginRefusal("damaged")
  }
}

function readTexts(files: ReadonlyMap<string, string>): PackageComponent[] {
  return Array.from(files).flatMap(([path, markdown]) => {
    for (const [kind, pattern] of texts) {
      const name = pattern.exec(path)?.[1]
      if (name === undefined) continue
      if (!pluginComponentNameSchema.safeParse(name).success) {
        throw new PluginRefusal("invalid_component_name", name)
      }
      const { description } = splitFrontMatter(markdown).fields
      // A long description is cut here, whereas one in connectors.json that is over the limit
      // refuses the package.
      const text = typeof description === "string" ? description.trim().slice(0, 1000) : ""
      return [{ kind, name, description: text, markdown }]
    }
    return []
  })
}

function readConnectors(text: string | undefined): PackageComponent[] {
  if (text === undefined) return []
  const connectors = readJson("connectors.json", text, connectorsSchema)
  return Object.entries(connectors).map(([name, { description }]) => ({
    kind: "connector",
    name,
    description,
    markdown: null
  }))
}

function readJson<Content>(path: string, text: string, schema: z.ZodType<Content>): Content {
  const { data, error } = schema.safeParse(parseJson(withoutByteOrderMark(text)))
  if (!error) return data
  // Only the first issue is told. A bad description in the manifest gives the culprit
  // "plugin.json, description".
  const [{ path: field } = { path: [] }] = error.issues
  throw new PluginRefusal("invalid_manifest", [path, ...field].join(", "))
}
