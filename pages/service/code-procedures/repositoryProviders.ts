/*
 * Names the Git providers once for values and types, and derives the connection status from the
 * contract's output.
 */
import type { z } from "zod"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"

export const repositoryProviders = ["github", "gitlab"] as const
export type GitProvider = (typeof repositoryProviders)[number]

export type GitProviderConnectionStatus = z.infer<
  CodeContract["gitProvider"]["connectionStatus"]["output"]
>
