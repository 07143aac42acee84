/*
 * Reads the plugins below a folder and tells how each one stands. readPlugins turns a subfolder
 * with a valid plugin.json into an InstalledPlugin and gathers failures beside them as issues, so
 * one broken manifest doesn't hide the rest. describePlugins takes such a list, with a test for
 * what is switched off, and works out which plugins clash over a namespace. Nothing is kept
 * between calls: readPlugins goes to the disk each time, and describePlugins works only on what it
 * is given.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs"
import { join, parse } from "node:path"
import { z } from "zod"
import type { AppServerLocalPlugin } from "#shared/desktop/agent-runtime/skills.ts"
import { McpServerSettingsSchema, type McpServerSettings } from "../tools/mcp/McpServers.ts"
import { listFolders } from "./listFolders.ts"

/**
 * A missing field and an explicit null both come out as null, so readers have one kind of absence
 * to handle.
 */
const text = z.string().nullable().default(null)

/** What `plugin.json` says. */
const ManifestSchema = z.object({
  displayName: z.string().default(""),
  description: z.string().default(""),
  icon: z.unknown().optional(),
  version: text,
  author: text,
  license: text,
  homepage: text,
  /** The first word of its tools' names; its own name without one. */
  namespace: z.string().optional(),
  connectors: z.array(z.string()).default([]),
  mcpServers: z.record(z.string(), McpServerSettingsSchema).default({}),
  starterPrompt: z
    .object({ text: z.record(z.string(), z.string()), submit: z.boolean().default(false) })
    .nullable()
    .default(null)
})

export interface InstalledPlugin extends z.infer<typeof ManifestSchema> {
  readonly name: string
  readonly root: string
  readonly scope: "user" | "project"
  readonly namespace: string
  readonly mcpServers: Readonly<Record<string, McpServerSettings>>
  /** Names of what lies in its folders. */
  readonly parts: Readonly<Record<(typeof partFolders)[number], readonly string[]>>
}

/**
 * The keys of `parts` are typed from this list, so a folder added here is both read and typed.
 */
const partFolders = ["skills", "commands", "agents", "hooks"] as const

export interface PluginFolder {
  readonly plugins: readonly InstalledPlugin[]
  readonly issues: { file: string; message: string }[]
}

export function readPlugins(folder: string, scope: InstalledPlugin["scope"]): PluginFolder {
  const plugins: InstalledPlugin[] = []
  const issues: PluginFolder["issues"] = []
  for (const name of listFolders(folder)) {
    const root = join(folder, name)
    const file = join(root, "plugin.json")
    try {
      const manifest = ManifestSchema.parse(JSON.parse(readFileSync(file, "utf8")))
      const parts = Object.fromEntries(
        partFolders.map((part) => [part, listNames(join(root, part))])
      )
      const { namespace = name } = manifest
      // The spread has to come first: the namespace after it, which falls back to the folder's
      // name, replaces the optional one of the manifest.
      plugins.push({
        ...manifest,
        name,
        root,
        scope,
        namespace,
        parts: parts as InstalledPlugin["parts"]
      })
    } catch (error) {
      // A missing file or broken JSON lands here as well as a manifest of the wrong shape.
      const message = error instanceof z.ZodError ? z.prettifyError(error) : String(error)
      issues.push({ file, message })
    }
  }
  return { plugins, issues }
}

/**
 * `review.md` gives `review`, and a missing folder counts as an empty one.
 */
const listNames = (folder: string): readonly string[] =>
  existsSync(folder)
    ? readdirSync(folder)
        .map((file) => parse(file).name)
        .toSorted()
    : []

/** How each of the plugins of one place stands, given which are switched off. */
export function describePlugins(
  plugins: readonly InstalledPlugin[],
  isOff: (plugin: InstalledPlugin) => boolean
): readonly AppServerLocalPlugin[] {
  return plugins.map((plugin) => {
    const enabled = !isOff(plugin)
    // Switched-off plugins are no rivals to others, yet get a list of their own. With a and b on
    // and c off, all in one namespace, a lists b, b lists a, and c lists both while its state
    // stays "off".
    const collidesWith = plugins
      .filter((other) => other !== plugin && other.namespace === plugin.namespace && !isOff(other))
      .map(({ name }) => name)
    const { name, displayName, description, icon, scope, root, parts, starterPrompt } = plugin
    return {
      name,
      displayName,
      description,
      icon,
      scope,
      root,
      enabled,
      locked: false,
      effective: !enabled ? "off" : collidesWith.length > 0 ? "namespace_collision" : "on",
      collidesWith,
      connectors: plugin.connectors.map((id) => ({ id })),
      unsupportedParts: (["commands", "agents", "hooks"] as const).filter(
        (part) => parts[part].length > 0
      ),
      starterPrompt
    }
  })
}
