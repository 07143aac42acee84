import { Effect } from "effect"
import { join } from "node:path"
import { makeRunGit } from "../../git-process/index.ts"

const runGit = makeRunGit(async () => process.env)
const listIgnored = ["ls-files", "--others", "--ignored", "--exclude-standard", "--directory", "-z"]

/** The folders that git ignores, but for those in them. None without git, or outside of a repository. */
export const findIgnoredFolders = (root: string): Promise<readonly string[]> =>
  Effect.runPromise(
    Effect.match(runGit(root, listIgnored), {
      onSuccess: ({ stdout }) => {
        const paths = stdout.toString().split("\0")
        // A folder whose content follows only holds ignored files. Others may come into it.
        return paths
          .filter((path, index) => path.endsWith("/") && !paths[index + 1]?.startsWith(path))
          .map((path) => join(root, path, "."))
      },
      onFailure: () => []
    })
  )
