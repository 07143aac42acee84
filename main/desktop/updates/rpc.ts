/*
 * Answers the update calls of the pages with what UpdatesService, MinimumVersion and DesktopApp
 * offer. The subscriptions pass on view states worked out by toState and toCheck, while the other
 * calls run one of the service's effects or quit the app. The dialog state joins two streams, so a
 * change in either one works it out again.
 */
import { Effect, Equal, Stream } from "effect"
import { UpdateRpcs } from "#shared/desktop/updates/rpc.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { MinimumVersion } from "./MinimumVersion.ts"
import { UpdatesService } from "./UpdatesService.ts"
import { toCheck } from "./views/toCheck.ts"
import { toState } from "./views/toState.ts"

export const updateRpcs = UpdateRpcs.toLayer(
  Effect.gen(function* () {
    const app = yield* DesktopApp
    const minimum = yield* MinimumVersion
    const updates = yield* UpdatesService
    // Nothing comes out until both streams have given a first value. A known minimum version opens
    // the dialog even when this app meets it: toState then compares the versions and may still
    // answer null.
    const dialogs = Stream.zipLatestWith(
      minimum.changes,
      updates.changes,
      (minimumVersion, { isFailureNews, ...progress }) =>
        toState({
          ...progress,
          open: minimumVersion !== null || isFailureNews,
          minimumVersion,
          appVersion: app.version,
          canUpdate: app.updater.canUpdate
        })
    )
    // Neighbouring states that compare equal are sent once, so a change that a view does not show
    // causes no message.
    return UpdateRpcs.of({
      "updates.minimumVersion": () =>
        Subscription.fromValues(Stream.changesWith(dialogs, Equal.equals)),
      "updates.checkState": () =>
        Subscription.fromValues(
          Stream.changesWith(Stream.map(updates.changes, toCheck), Equal.equals)
        ),
      "updates.whatsNew": () =>
        Subscription.fromValues(Stream.succeed({ isAvailable: updates.showReleaseNotes !== null })),
      "updates.requestWhatsNew": () => updates.showReleaseNotes ?? Effect.void,
      "updates.check": () => updates.requestCheck,
      "updates.install": () => Effect.asVoid(updates.quitAndInstall),
      "updates.dismiss": () => updates.dismissFailure,
      "updates.quit": () => Effect.sync(() => app.quit())
    })
  })
)
