import { TRPCClientError } from "@trpc/client"

/** As the service refuses a call. */
export const refusal = (data: Readonly<Record<string, unknown>>): TRPCClientError<never> =>
  new TRPCClientError("Refused", {
    result: { error: { code: -32_000, message: "", data } as never }
  })
