/*
 * Makes one terminal service and one clipboard for a session and hands both to the RPC handlers.
 * Each is acquired in the scope of the session, so the end of that scope releases them, the last
 * one made first: the clipboard goes before the terminals.
 */
import { Effect } from "effect"
import { terminalModule } from "#shared/desktop/modules/index.ts"
import { LoginShell } from "../../work/login-shell/index.ts"
import { defineOskaModuleHost, type ModuleScope } from "../modules/index.ts"
import { makeTerminalClipboard } from "./clipboard/makeTerminalClipboard.ts"
import { terminalRpcs } from "./rpc.ts"
import { TerminalService } from "./TerminalService.ts"

/** The terminals of a session. They end with it. */
export const terminalHost = defineOskaModuleHost({
  module: terminalModule,
  start: Effect.fnUntraced(function* ({ session, settings }: ModuleScope<typeof terminalModule>) {
    const { environment } = yield* LoginShell
    // A failure to close is logged and goes no further, so it does not make the end of the session
    // fail.
    const terminals = yield* Effect.acquireRelease(
      Effect.sync(
        () =>
          new TerminalService({
            // The folder and the chosen shell are passed as functions, so the service gets the
            // values of the moment it asks, not those of the start.
            cwd: () => Effect.runPromise(session.cwd),
            environment,
            chosenShell: () => settings.get().shell
          })
      ),
      (service) =>
        Effect.tryPromise(() => service.closeAll()).pipe(
          Effect.catch((error) => Effect.logWarning("Terminals did not end", error))
        )
    )
    const clipboard = yield* Effect.acquireRelease(Effect.sync(makeTerminalClipboard), (made) =>
      Effect.promise(() => made[Symbol.asyncDispose]())
    )
    return {
      rpc: terminalRpcs({ terminals, clipboard, environment }),
      readTabMetadata: (instanceIds) => Effect.sync(() => terminals.describe(instanceIds))
    }
  })
})
