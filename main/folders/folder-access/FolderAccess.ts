import { Context, Effect, Layer, Stream } from "effect"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import {
  type FolderAccessOwner,
  isSameOwner
} from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { ServerSettings } from "../../desktop/server-settings/index.ts"
import { AuthService, ServiceClient, toEffectClient } from "../../service/account/index.ts"
import { createWindowsFolders } from "../files-layer-host/index.ts"
import {
  type ComputerAccessPolicy,
  createFolderGrants,
  type FolderGrants,
  readComputerAccessPolicy
} from "../folder-rules/index.ts"
import { createOwnerReads, type OwnerReads } from "./createOwnerReads.ts"
import { createProjectReads } from "./createProjectReads.ts"
import { createSettingsFolders, type SettingsFolderEdits } from "./createSettingsFolders.ts"
import { DesktopFolderAccessDebugEvents } from "./DesktopFolderAccessDebugEvents.ts"
import { createFolderOffers, type FolderOffers } from "./effective/createFolderOffers.ts"
import { createFolderSnapshots, type FolderSnapshots } from "./effective/createFolderSnapshots.ts"
import { AuthorizedFolders } from "./store/AuthorizedFolders.ts"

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
      const { chat, user } = toEffectClient(yield* ServiceClient)
      const settings = yield* ServerSettings
      const log = getLogger("LocalFolder")
      const store = new AuthorizedFolders({ folder: app.paths.userData, log })
      const homePath = app.paths.home
      const windows = process.platform === "win32" ? createWindowsFolders(app) : null
      const grants = createFolderGrants({ windows, log, homePath })
      const owners = createOwnerReads({
        getAuthSessionVersion: yield* followAccountVersion,
        refreshUserSession: () => Effect.runPromise(Effect.map(user.session.query(), toOwner))
      })
      const readPolicy = async () => {
        const values = await Effect.runPromise(settings.get)
        return readComputerAccessPolicy(values?.oskaWorkComputerAccessPolicy?.value)
      }
      const readProject = createProjectReads({
        store,
        findProjectId: async (id) =>
          (await Effect.runPromise(chat.byId.query({ id })))?.projectId ?? null
      })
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

const toOwner = (session: {
  readonly organization: { readonly id: string }
  readonly workspace: { readonly id: string }
  readonly user: { readonly id: string }
}): FolderAccessOwner => ({
  organizationId: session.organization.id,
  workspaceId: session.workspace.id,
  userId: session.user.id
})

/** People can go to another workspace without signing in anew, and find other folders there. */
const followAccountVersion = Effect.gen(function* () {
  const { accountChanges, getSessionUnsafe } = yield* AuthService
  let account: AccountIdentity | null = null
  let moves = 0
  const follow = (next: AccountIdentity): void => {
    if (account !== null && !isSameOwner(account, next)) moves += 1
    account = next
  }
  yield* Effect.forkScoped(
    Stream.runForEach(accountChanges, (next) => Effect.sync(() => follow(next)))
  )
  return (): string | null => {
    const session = getSessionUnsafe()
    return session && `${session.version}.${moves}`
  }
})
