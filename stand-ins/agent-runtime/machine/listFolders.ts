import { existsSync, readdirSync } from "node:fs"

/** The names of the folders in a folder; none when it is not there. */
export const listFolders = (root: string): readonly string[] =>
  existsSync(root)
    ? readdirSync(root, { withFileTypes: true })
        .filter((entry) => entry.isDirectory())
        .map(({ name }) => name)
        .toSorted()
    : []
