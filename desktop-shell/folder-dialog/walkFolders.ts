import { mkdir } from "node:fs/promises"
import { dirname, join } from "node:path"
import type { FolderListing, FolderStep } from "../in-page/folder-list/messages.ts"
import { readFolder } from "./readFolder.ts"

/** Shows one folder after the other, as the user walks. Gives the one that they choose, or null. */
export async function walkFolders(
  start: string,
  show: (listing: FolderListing) => Promise<FolderStep | null>
): Promise<string | null> {
  let listing: FolderListing = { path: start, names: await readFolder(start), problem: null }
  for (;;) {
    const step = await show(listing)
    if (!step || step.type === "cancel") return null
    if (step.type === "choose") return join(listing.path, step.name ?? "")
    listing = await follow(step, listing)
  }
}

async function follow(
  step: Exclude<FolderStep, { type: "cancel" | "choose" }>,
  listing: FolderListing
): Promise<FolderListing> {
  const path = step.type === "leave" ? dirname(listing.path) : join(listing.path, step.name)
  if (step.type === "make") {
    // A name of several parts would lead somewhere else.
    const isMade = dirname(path) === listing.path && (await mkdir(path).then(isTrue, isFalse))
    if (!isMade) return { ...listing, problem: "cannotCreate" }
  }
  return readFolder(path).then(
    (names) => ({ path, names, problem: null }),
    () => ({ ...listing, problem: "cannotOpen" })
  )
}

const isTrue = (): boolean => true
const isFalse = (): boolean => false
