/*
 * Reads, writes and deletes skills, each a folder below a root with a SKILL.md and text files
 * beside it. Reading hashes the content into a version; a writer hands back the version it last
 * saw and is refused when the disk now gives another. Names pass through folderOf, which keeps a
 * skill directly below the root, and writes go through writeWithin, which renames a finished draft
 * into place.
 */
import { createHash } from "node:crypto"
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  realpathSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync
} from "node:fs"
import { dirname, join, relative, sep } from "node:path"
import { stringify } from "yaml"
import type { AppServerLocalSkill } from "#shared/desktop/agent-runtime/skills.ts"
import { splitFrontMatter } from "#shared/helpers/front-matter/splitFrontMatter.ts"
import { MAX_SKILL_ASSET_BYTES, MAX_SKILL_ASSET_COUNT } from "#shared/records/skills/limits.ts"
import { validateNormalizedRelativePath } from "#shared/records/skills/validateNormalizedRelativePath.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { listFolders } from "./listFolders.ts"

/** A skill as it lies on the disk: a folder with SKILL.md, and files beside it. */
export type SkillFiles = Omit<AppServerLocalSkill, "enabled">

const MAIN_FILE = "SKILL.md"

/**
 * The filter is needed because readSkillFiles throws for a folder without a main file, and one
 * stray folder would fail the whole list.
 */
export const listSkillFiles = (root: string): readonly SkillFiles[] =>
  listFolders(root)
    .filter((name) => existsSync(join(root, name, MAIN_FILE)))
    .map((name) => readSkillFiles(root, name))

export function readSkillFiles(root: string, name: string): SkillFiles {
  const folder = folderOf(root, name)
  if (!existsSync(join(folder, MAIN_FILE))) {
    throw new RequestFailed("not_found", `No skill is called "${name}"`)
  }
  const { fields, body } = splitFrontMatter(readFileSync(join(folder, MAIN_FILE), "utf8"))
  const description = typeof fields["description"] === "string" ? fields["description"] : ""
  const assets = Object.fromEntries(readTexts(folder))
  // readTexts sorts the assets, so equal content gives an equal version. The name and the files
  // that readTexts leaves out don't affect it.
  const version = createHash("sha256")
    .update(JSON.stringify([description, body, assets]))
    .digest("hex")
  return { name, description, body, assets, version }
}

/** Writes a new skill, or the expected version of an old one. */
export function writeSkillFiles(
  root: string,
  { name, description, body, assets }: Omit<SkillFiles, "version">,
  expectedVersion: string | undefined
): SkillFiles {
  const folder = folderOf(root, name)
  const isKnown = existsSync(join(folder, MAIN_FILE))
  const old = isKnown ? readSkillFiles(root, name) : undefined
  // Undefined on both sides means a new skill. A version named for a skill that is gone, or none
  // for one that exists, is as much a conflict as an outdated one.
  if (old?.version !== expectedVersion) {
    throw new RequestFailed("conflict", `The skill "${name}" has changed meanwhile`)
  }
  // Any casing of the main file is refused, since `skill.md` would overwrite it on a file system
  // that ignores case.
  const wrong = Object.keys(assets).find(
    (path) =>
      !validateNormalizedRelativePath(path) || path.toLowerCase() === MAIN_FILE.toLowerCase()
  )
  if (wrong !== undefined) {
    throw new RequestFailed("invalid_params", `"${wrong}" is no file of the skill's folder`)
  }
  mkdirSync(folder, { recursive: true })
  for (const [path, text] of Object.entries(assets)) writeWithin(folder, path, text)
  // The main file goes last, so a new skill whose assets fail to write stays out of
  // listSkillFiles.
  writeWithin(folder, MAIN_FILE, `---\n${stringify({ name, description })}---\n${body}`)
  // Pictures and the like were never shown, and so nobody has taken them out.
  for (const path of Object.keys(old?.assets ?? {})) {
    if (!Object.hasOwn(assets, path)) rmSync(join(folder, path), { force: true })
  }
  // Gives the version that the next write has to name, taken from what reading really finds, which
  // may lack oversized assets.
  return readSkillFiles(root, name)
}

export function deleteSkillFiles(root: string, name: string): void {
  rmSync(folderOf(root, name), { recursive: true, force: true })
}

function folderOf(root: string, name: string): string {
  if (validateNormalizedRelativePath(name) && !name.includes("/")) return join(root, name)
  throw new RequestFailed("invalid_params", `A skill can't be called "${name}"`)
}

/** A link in the folder may lead out of it. */
function writeWithin(folder: string, path: string, text: string): void {
  const file = join(folder, path)
  mkdirSync(dirname(file), { recursive: true })
  // realpathSync needs the folder to exist, hence the mkdirSync before it. The added separator
  // keeps `/s/note-old` from passing as part of `/s/note`.
  const [root, parent] = [folder, dirname(file)].map((each) => realpathSync(each) + sep)
  if (!parent?.startsWith(root ?? "")) {
    throw new RequestFailed("invalid_params", `"${path}" leads out of the skill's folder`)
  }
  const draft = `${file}.new`
  // What lies there may be a link, too.
  rmSync(draft, { force: true })
  writeFileSync(draft, text, { flag: "wx" })
  // Renaming replaces a link at the target itself instead of writing to where it points.
  renameSync(draft, file)
}

function readTexts(folder: string): readonly (readonly [path: string, text: string])[] {
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name))
    .filter(
      (file) => file !== join(folder, MAIN_FILE) && statSync(file).size <= MAX_SKILL_ASSET_BYTES
    )
    .toSorted()
    .slice(0, MAX_SKILL_ASSET_COUNT)
    .flatMap((file) => {
      const text = readFileSync(file, "utf8")
      const path = relative(folder, file).split(sep).join("/")
      // Bytes that aren't valid UTF-8 decode to U+FFFD, so this drops binary files. They have
      // already taken places within the count limit by then.
      return text.includes("\0") || text.includes("\uFFFD") ? [] : [[path, text] as const]
    })
}
