import { createTRPCClient, httpLink, type TRPCClient } from "@trpc/client"
import type { Page } from "playwright"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { transformer } from "#shared/service/transformer.ts"
import { fetchFromPage } from "./fetchFromPage.ts"

/** Asks of bots what a page of the app can ask, from within that page. */
export const botClient = (page: Page): TRPCClient<BotRouter> =>
  createTRPCClient<BotRouter>({
    links: [httpLink({ url: BOT_TRPC_PATH, transformer, fetch: fetchFromPage(page) })]
  })
