import { createTRPCClient, httpBatchLink, httpLink, splitLink, type TRPCClient } from "@trpc/client"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { transformer } from "#shared/service/transformer.ts"
import { lateAnswersLink } from "../../service/query/index.ts"
import { botStreamLink } from "./botStreamLink.ts"

export type DadiVudClient = TRPCClient<BotRouter>

/** On the app's own origin, which hands it on to the service. */
export const OSKA_BOT_TRPC_URL = BOT_TRPC_PATH

/** A batch answers when its slowest call does: these may take their time, and one refusal is theirs alone. */
export const UNBATCHED_PATHS: ReadonlySet<string> = new Set([
  "threads.start",
  "threads.send",
  "kivets.hire",
  "kivets.archive",
  "projects.create",
  "projects.post",
  "projectDrive.read",
  "projectDrive.readImage"
])

/** Longer addresses are refused on their way. */
const maxURLLength = 8000

export const createDadiVudTRPCClient = (url: string = OSKA_BOT_TRPC_URL): DadiVudClient =>
  createTRPCClient<BotRouter>({
    links: [
      lateAnswersLink(),
      splitLink({
        condition: ({ type }) => type === "subscription",
        true: botStreamLink(url),
        false: splitLink({
          condition: ({ path }) => UNBATCHED_PATHS.has(path),
          true: httpLink({ url, transformer }),
          false: httpBatchLink({ url, transformer, maxURLLength })
        })
      })
    ]
  })
