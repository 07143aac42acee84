import { TRPCClientError } from "@trpc/client"

/** What the service says of a call that it refused or could not answer. */
export interface ProcedureErrorDetails {
  /** Such as "NOT_FOUND", or "unknown". */
  readonly code: string
  readonly httpStatus: number | null
  /** Of the procedure, such as "chat.byId". */
  readonly path: string | null
  /** Tells refusals with the same code apart. Only some have one. */
  readonly reason?: unknown
}

/** Null for errors that did not come from calling a procedure. */
export function extractProcedureErrorDetails(error: unknown): ProcedureErrorDetails | null {
  if (!(error instanceof TRPCClientError)) return null
  const data = (error.data ?? {}) as Readonly<Record<string, unknown>>
  const { code, httpStatus, path } = data
  return {
    code: typeof code === "string" ? code : "unknown",
    httpStatus: typeof httpStatus === "number" ? httpStatus : null,
    path: typeof path === "string" ? path : null,
    ...("reason" in data && { reason: data["reason"] })
  }
}
