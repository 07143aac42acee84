import { Effect } from "effect"
import { existsSync } from "node:fs"

/** What pages are told of a folder in which git finds no repository. */
export const whyNoRepository = (folder: string) =>
  Effect.sync(() =>
    existsSync(folder)
      ? ({ _tag: "NotRepository" } as const)
      : ({ _tag: "FolderGone", folder } as const)
  )

export type NoRepository = Effect.Success<ReturnType<typeof whyNoRepository>>
