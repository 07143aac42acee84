/*
 * Lists the files of a folder as relative paths, for the agent and for the search. Git is asked
 * first; when it fails or names nothing, the folder is walked instead. Both ways stop at
 * `mostFiles` and end with an error when the turn is aborted.
 */
import { execFile } from "node:child_process"
import { readdir } from "node:fs/promises"
import { join, relative } from "node:path"
import { promisify } from "node:util"
import type { Tool } from "../Tool.ts"
import { resolvePath } from "./resolvePath.ts"

/** A home folder may hold millions. */
const mostFiles = 5_000
/**
 * This is for the walk alone; git goes by its own ignore rules.
 */
const skipped = new Set([".git", "node_modules"])

export const lookAtFolder: Tool<object, readonly string[]> = {
  name: "list_files",
  kind: "search",
  prepare: async (_, { turn: { cwd, signal } }) => ({
    access: { kind: "read", path: await resolvePath(cwd, ".") },
    display: { summary: "List the files" },
    async run() {
      const files = await listFiles(cwd, signal)
      return { value: files, outputText: files.join("\n") || "The folder is empty" }
    }
  })
}

/** Relative paths of the files that people work on: in a repository, those that git would take. */
export async function listFiles(cwd: string, signal: AbortSignal): Promise<readonly string[]> {
  return (await listWithGit(cwd, signal)) ?? (await walk(cwd, signal))
}

async function listWithGit(cwd: string, signal: AbortSignal): Promise<string[] | undefined> {
  try {
    const { stdout } = await promisify(execFile)(
      "git",
      ["ls-files", "-z", "--cached", "--others", "--exclude-standard", "--deduplicate"],
      { cwd, signal, maxBuffer: 64 * 1024 * 1024 }
    )
    // With `-z` a zero byte follows each name, the last one too, so the split leaves an empty
    // piece at the end. Names with line breaks stay whole.
    const files = stdout.split("\0").filter(Boolean).slice(0, mostFiles)
    // The folder may be one that a repository around it ignores.
    return files.length > 0 ? files : undefined
  } catch {
    // An abort makes git fail as well, and must not be taken for a folder without a repository.
    signal.throwIfAborted()
    return undefined
  }
}

async function walk(cwd: string, signal: AbortSignal): Promise<string[]> {
  const files: string[] = []
  const folders = [cwd]
  // The list grows while the loop goes over it, so it serves as a queue: near folders come before
  // deep ones. Links count neither as folders nor as files here, so they can't lead in circles.
  for (const folder of folders) {
    signal.throwIfAborted()
    if (files.length >= mostFiles || folders.length > mostFiles) break
    // Some folders are closed to us.
    const entries = await readdir(folder, { withFileTypes: true }).catch(() => [])
    for (const entry of entries) {
      const path = join(folder, entry.name)
      if (entry.isDirectory() && !skipped.has(entry.name)) folders.push(path)
      else if (entry.isFile()) files.push(relative(cwd, path))
    }
  }
  // The limit is checked between folders, so the last one may have brought too many.
  return files.toSorted().slice(0, mostFiles)
}
