import { createTRPCClient, httpBatchLink, httpLink, splitLink, type TRPCClient } from "@trpc/client"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { transformer } from "#shared/service/transformer.ts"
import { lateAnswersLink } from "../../service/query/index.ts"
import { botStreamLink } from "./botStreamLink.ts"
import { heldChangesLink } from "./heldChangesLink.ts"

export type DadiVudClient = TRPCClient<BotRouter>

/** On the app's own origin, which hands it on to the service. */
export const OSKA_BOT_TRPC_URL = BOT_TRPC_PATH

/** A batch answers when its slowest call does: these may take their time, and one refusal is theirs alone. */
export const UNBATCHED_PATHS: ReadonlySet<string> = new Set([
  "threads.start",
  "threads.send",
  "kivets.hire",
  "kivets.archive",
  "documents.read",
  "documents.save",
  "documents.upload",
  "projects.create",
  "projects.post",
  "projectDrive.read",
  "projectDrive.readImage"
])

/** What is told while a page is left arrives although the page ends. */
const LAST_WORDS_PATH = "threads.markSeen"

/** Longer addresses are refused on their way. */
const maxURLLength = 8000

/**
 * Of an answer that it can't read tRPC forgets the status, too. What a gateway says is for people, and its status
 * alone tells that bots are being updated, or when to come back.
 */
async function fetchReadable(address: RequestInfo | URL, init?: object): Promise<Response> {
  const response = await fetch(address, init)
  const isReadable = response.headers.get("content-type")?.includes("json") === true
  return response.ok || isReadable ? response : new Response("{}", response)
}

export function createDadiVudTRPCClient(url: string = OSKA_BOT_TRPC_URL): DadiVudClient {
  const options = { url, transformer, fetch: fetchReadable }
  return createTRPCClient<BotRouter>({
    links: [
      lateAnswersLink(),
      heldChangesLink(),
      splitLink({
        condition: ({ type }) => type === "subscription",
        true: botStreamLink(url),
        false: splitLink({
          condition: ({ path }) => path === LAST_WORDS_PATH,
          true: httpLink({
            ...options,
            fetch: (address, init) => fetchReadable(address, { ...init, keepalive: true })
          }),
          false: splitLink({
            condition: ({ path }) => UNBATCHED_PATHS.has(path),
            true: httpLink(options),
            false: httpBatchLink({ ...options, maxURLLength })
          })
        })
      })
    ]
  })
}
