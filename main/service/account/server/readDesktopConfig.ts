import { type Duration, Effect, Option } from "effect"
import { desktopConfigSchema, type ServerDesktopConfig } from "#shared/service/desktop.ts"
import { callProcedures } from "../service-client/callProcedures.ts"
import { makeTrpcClient } from "../service-client/makeTrpcClient.ts"
import type { Fetch } from "../service-client/withHeadersDeadline.ts"

/** What a server tells every desktop app, or none when it does not do so in time. */
export const readDesktopConfig = (
  fetch: Fetch,
  serverURL: string,
  timeout: Duration.Input
): Effect.Effect<Option.Option<ServerDesktopConfig>> => {
  const client = makeTrpcClient({ url: () => new URL("api/trpc", serverURL), fetch })
  return callProcedures(client)
    .query("desktop.config", undefined)
    .pipe(
      // It may be any server that somebody has typed.
      Effect.map((answer) => Option.fromUndefinedOr(desktopConfigSchema.safeParse(answer).data)),
      Effect.timeoutOrElse({ duration: timeout, orElse: () => Effect.succeedNone }),
      Effect.orElseSucceed(() => Option.none())
    )
}
