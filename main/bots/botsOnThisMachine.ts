/*
 * Ties the work of the bots to the account, the main window and the notifications of this app, for
 * as long as the layer's scope is open. A sign-in or a change of account triggers a check, and the
 * run it may start waits for the first page before it loads the code of the bots. Closing the
 * scope makes the user leave.
 */
import { Effect, Layer, Stream } from "effect"
import type { Session } from "#desktop-shell"
import type { NotificationMode } from "#shared/desktop/notifications/settings.ts"
import { Settings } from "../base/settings/index.ts"
import { Coding } from "../coding/code-backend/index.ts"
import { NotificationsHost, Notifier } from "../desktop/notifications/index.ts"
import { MainWindow, Navigation, waitForFirstPage } from "../desktop/shell/index.ts"
import { AuthService, CurrentAccount, runtimeConfig } from "../service/account/index.ts"
import type { BotSurroundings } from "./runBotsOfUser.ts"
import { startDadiVud } from "./startDadiVud.ts"

/** The bots of whoever is signed in: what they tell, and their work on this machine. */
export const botsOnThisMachine = ({ fetch }: Pick<Session, "fetch">) =>
  Layer.effectDiscard(
    Effect.gen(function* () {
      const { readAccount } = yield* CurrentAccount
      const { accountChanges, forgetWith, snapshots } = yield* AuthService
      const { navigateToPath } = yield* Navigation
      const untilFirstPage = waitForFirstPage((yield* MainWindow).mainWindowState.window)
      const notifier = yield* Notifier
      const { modeChanges } = yield* NotificationsHost
      let mode: NotificationMode = "none"
      // Keeps the latest mode in a plain variable; until the first one arrives it is "none".
      yield* Effect.forkScoped(
        Stream.runForEach(modeChanges, (next) => Effect.sync(() => void (mode = next)))
      )
      const surroundings: Omit<BotSurroundings, "since"> = {
        service: { fetch, applyExpectedDomain: runtimeConfig.applyResolvedRuntimeDomain },
        settings: yield* Settings,
        coding: yield* Coding,
        readAccount,
        // A function, so that each call reads the present mode and not the one from the start.
        mode: () => mode,
        show({ route, onClick, ...notice }) {
          // Built here but not run: the notifier gets it as an effect that calls onClick first and
          // then opens the route.
          const clickAction = Effect.andThen(Effect.sync(onClick), navigateToPath(route))
          return Effect.runPromise(notifier.show({ ...notice, count: 1, clickAction }))
        }
      }
      const { check, leave } = yield* Effect.acquireRelease(
        Effect.sync(() =>
          startDadiVud({
            readAccount,
            async run(user, signal) {
              // Taken before the waiting, so the time the page and the import need is not lost
              // from it.
              const since = Date.now()
              await untilFirstPage()
              const { runBotsOfUser } = await import("./runBotsOfUser.ts")
              // The user may have left during either wait, and nothing should start for them then.
              if (!signal.aborted) await runBotsOfUser({ ...surroundings, since }, user, signal)
            }
          })
        ),
        (user) => Effect.sync(user.leave)
      )

      yield* forgetWith(Effect.sync(leave))
      // Passes on just the turn to signed in: of signed out, in, in, out, in, the second and the
      // last get through.
      const signIns = snapshots.pipe(
        Stream.map(({ status }) => status === "signed_in"),
        Stream.changes,
        Stream.filter((isSignedIn) => isSignedIn)
      )
      yield* Effect.forkScoped(
        Stream.runForEach(Stream.merge(signIns, accountChanges), () => Effect.sync(check))
      )
    })
  )
