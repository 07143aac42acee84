/*
 * Turns a file link into the commands offered for it, in two checks: whether the machine has the
 * file, then whether the workspace holds it. An expected failure on the way gives an empty list.
 */
import { Effect } from "effect"
import { filesModule, uriCommandQuery } from "#shared/desktop/modules/index.ts"
import { findInstalledEditors, findLinkedFile } from "../../../desktop/shell/index.ts"
import { defineOskaModuleCommandResolver, type ModuleScope } from "../../modules/index.ts"
import { fileLinkCommands, outsideFileLinkCommands } from "./fileLinkCommands.ts"
import { findLinkedItem } from "./findLinkedItem.ts"

/** What can be done with links to files. A missing file has no commands: whoever asked says so. */
export const fileLinkResolver = ({ session, settings }: ModuleScope<typeof filesModule>) =>
  defineOskaModuleCommandResolver(
    filesModule,
    uriCommandQuery,
    Effect.fnUntraced(
      function* ({ url }) {
        if (typeof findLinkedFile(url.href) === "string") return []
        const folder = yield* session.cwd
        const { type } = yield* Effect.promise(() => findLinkedItem(folder, url))
        // A file that exists but is "blocked" for the workspace, such as one behind a link leading
        // out, gets the outside commands.
        const commandsFor = type === "open" ? fileLinkCommands : outsideFileLinkCommands
        return commandsFor(url, settings.get().openLinksIn, yield* findInstalledEditors)
      },
      Effect.catch(() => Effect.succeed([]))
    )
  )
