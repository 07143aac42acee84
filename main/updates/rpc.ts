import type { App } from "#desktop-shell"
import { UpdateRpcs } from "#shared/updates/rpc.ts"
import { Effect } from "effect"
import { Subscription } from "../rpc/index.ts"
import { MinimumVersion } from "./MinimumVersion.ts"

export const updateRpcs = (app: Pick<App, "quit">) =>
  UpdateRpcs.toLayer(
    Effect.map(MinimumVersion, ({ changes }) =>
      UpdateRpcs.of({
        "updates.minimumVersion": () => Subscription.fromValues(changes),
        "updates.quit": () => Effect.sync(() => app.quit())
      })
    )
  )
