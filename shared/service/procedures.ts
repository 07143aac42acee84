import { initTRPC } from "@trpc/server"
import { transformer } from "./transformer.ts"

/** What the areas of the service are made of. */
export const { router, procedure } = initTRPC.create({ transformer })
