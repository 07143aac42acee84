/*
 * Builds the Effect service that holds one store of shared folders and what is worked out from it.
 * The layer takes the app, the service client, the server settings and the current account from
 * the context. It makes a single `AuthorizedFolders` store and a single set of grants and hands
 * the same objects to the snapshot, offer and settings builders, so they all work on the same
 * records. Their functions are then laid flat into one object, beside the parts themselves.
 */
import { Context, Effect, Layer } from "effect"
import { DesktopApp } from "../../base/app/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { ServerSettings } from "../../desktop/server-settings/index.ts"
import { CurrentAccount, ServiceClient, toEffectClient } from "../../service/account/index.ts"
import { createWindowsFolders } from "../files-layer-host/index.ts"
import {
  type ComputerAccessPolicy,
  createFolderGrants,
  type FolderGrants,
  readComputerAccessPolicy
} from "../folder-rules/index.ts"
import { createProjectReads } from "./createProjectReads.ts"
import { createSettingsFolders, type SettingsFolderEdits } from "./createSettingsFolders.ts"
import { DesktopFolderAccessDebugEvents } from "./DesktopFolderAccessDebugEvents.ts"
import { createFolderOffers, type FolderOffers } from "./effective/createFolderOffers.ts"
import { createFolderSnapshots, type FolderSnapshots } from "./effective/createFolderSnapshots.ts"
import { AuthorizedFolders } from "./store/AuthorizedFolders.ts"
import { toOwnerReads, type OwnerReads } from "./toOwnerReads.ts"

interface Parts extends OwnerReads, FolderSnapshots, FolderOffers, SettingsFolderEdits {
  readonly store: AuthorizedFolders
  readonly grants: FolderGrants
  readonly readPolicy: () => Promise<ComputerAccessPolicy>
  /** One for all, since it holds back what was reported a moment ago. */
  readonly debugEvents: DesktopFolderAccessDebugEvents
}

/** The folders of this machine that people share with the assistant. */
export class FolderAccess extends Context.Service<FolderAccess, Parts>()(
  "folder-access/FolderAccess"
) {
  static readonly layer = Layer.effect(
    FolderAccess,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const { chat } = toEffectClient(yield* ServiceClient)
      const settings = yield* ServerSettings
      const log = getLogger("LocalFolder")
      const store = new AuthorizedFolders({ folder: app.paths.userData, log })
      const homePath = app.paths.home
      const windows = process.platform === "win32" ? createWindowsFolders(app) : null
      const grants = createFolderGrants({ windows, log, homePath })
      const owners = toOwnerReads(yield* CurrentAccount)
      // Asks the settings anew on each call instead of keeping an answer, so callers should ask
      // again after a long wait. Missing settings come through as undefined, and
      // `readComputerAccessPolicy` decides what that means.
      const readPolicy = async () => {
        const values = await Effect.runPromise(settings.get)
        return readComputerAccessPolicy(values?.oskaWorkComputerAccessPolicy?.value)
      }
      const readProject = createProjectReads({
        store,
        // A chat that isn't found or has no `projectId` counts as being in no project. A query
        // that fails rejects and doesn't pass for null.
        findProjectId: async (id) =>
          (await Effect.runPromise(chat.byId.query({ id })))?.projectId ?? null
      })
      // Later entries win over earlier ones of the same name, so a builder must not return a
      // function named like another's.
      return FolderAccess.of({
        ...owners,
        ...createFolderSnapshots({ store, grants, owners, readProject }),
        ...createFolderOffers({ store, grants, owners, homePath, readPolicy }),
        ...createSettingsFolders({ store, owners, log }),
        store,
        grants,
        readPolicy,
        debugEvents: new DesktopFolderAccessDebugEvents()
      })
    })
  )
}
