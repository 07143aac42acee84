import { TRPCError } from "@trpc/server"
import type { LibraryDocumentRefusal } from "#shared/service/libraryDocumentRefusal.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"

/** A document that no library takes. */
export const refuseDocument = (reason: LibraryDocumentRefusal): TRPCError =>
  new TRPCError({ code: "BAD_REQUEST", cause: new RefusalDetails({ reason }) })
