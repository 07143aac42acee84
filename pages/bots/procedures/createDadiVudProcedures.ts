import { createTRPCOptionsProxy, type TRPCOptionsProxy } from "@trpc/tanstack-react-query"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { queryClient } from "../../service/query/index.ts"
import type { DadiVudClient } from "./createDadiVudTRPCClient.ts"

interface KeyOptions {
  readonly keyPrefix: true
}

/** What pages ask about bots: options for queries and changes, and the keys of their copies. */
export type DadiVudProcedures = TRPCOptionsProxy<BotRouter, KeyOptions>

/** Coding has procedures of the same names, such as "projects.list", and the page keeps all copies in one place. */
export const createDadiVudProcedures = (client: DadiVudClient): DadiVudProcedures =>
  createTRPCOptionsProxy<BotRouter, KeyOptions>({ client, queryClient, keyPrefix: "bots" })
