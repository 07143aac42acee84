/*
 * Answers the requests of pages about shared folders and about the folder settings. A handler
 * first checks its sender by the address that the page shows, then hands the payload to the
 * channels or the settings, which are built here around one FolderAccess and one folder picker.
 * Failures of the promise handlers leave as a DesktopFolderAccessError that carries only a code,
 * while the log keeps the details.
 */
import { Effect, Stream } from "effect"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  DesktopFolderAccessChannels,
  DesktopFolderAccessError,
  type LocalBridgeState
} from "#shared/desktop/computer-access/folderAccess.ts"
import { FolderSettingsRpcs } from "#shared/desktop/computer-access/folderSettings.ts"
import { matchSurfaceRoute } from "#shared/desktop/navigation/index.ts"
import { describeProcessFailure } from "#shared/helpers/values/describeProcessFailure.ts"
import { DESKTOP_APP_ORIGIN, readComputerName } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { getLogger, toShareableCode } from "../../base/telemetry/index.ts"
import { translate } from "../../base/texts/index.ts"
import { pickDirectory } from "../../desktop/folder-picker/index.ts"
import {
  createFolderAccessChannels,
  type LocalBridges,
  type UndoneCalls,
  type WaitingPrompts
} from "./createFolderAccessChannels.ts"
import { createFolderPicker } from "./createFolderPicker.ts"
import { createFolderSettings } from "./createFolderSettings.ts"
import { FolderAccess } from "./FolderAccess.ts"

const log = getLogger("LocalFolder")

export interface FolderAccessRpcOptions {
  /** The address that a page shows now, by the number of its port. Null when it has gone. */
  readonly pageUrlOf: (clientId: number) => string | null
  readonly bridges: LocalBridges & {
    /** The state, then each change. */
    readonly localBridgeStates: (chat: ChatReference) => Stream.Stream<LocalBridgeState | null>
  }
  readonly prompts: WaitingPrompts
  readonly undos: UndoneCalls
}

interface Sender {
  readonly client: { readonly id: number }
}

/** Makes handlers that answer only some pages. */
const answerTo =
  (isAllowed: (clientId: number) => boolean) =>
  <Payload, Answer>(channel: string, handler: (payload: Payload) => Promise<Answer>) =>
  (payload: Payload, { client }: Sender) =>
    Effect.tryPromise({
      // A throw in here is caught like a rejected promise, so a refusal and a handler that fails
      // before its first await both reach catch.
      try: () => {
        if (!isAllowed(client.id)) throw refuseSender(channel)
        return handler(payload)
      },
      catch: (error) => toFolderAccessError(channel, error)
    })

export const folderAccessRpcs = ({ pageUrlOf, ...others }: FolderAccessRpcOptions) =>
  DesktopFolderAccessChannels.merge(FolderSettingsRpcs).toLayer(
    Effect.gen(function* () {
      const access = yield* FolderAccess
      // The picker works with promises, but pickDirectory is an Effect that needs services. They
      // are taken from the context in which the layer is built.
      const runPromise = Effect.runPromiseWith(yield* Effect.context<PickerServices>())
      const pickGrantableFolder = createFolderPicker({
        pickDirectory(overrideVariable, { isExclusion }) {
          const title = translate(
            isExclusion ? "folderAccess.chooseExcluded" : "folderAccess.chooseFolder"
          )
          return runPromise(pickDirectory(overrideVariable, { title }))
        },
        grants: access.grants
      })
      // One access object serves as store, owners and snapshots at once. The settings below need
      // the refreshFolders made here, so this has to come first.
      const channels = createFolderAccessChannels({
        ...access,
        owners: access,
        snapshots: access,
        pickGrantableFolder,
        readComputerName,
        readDisplayHomePath: access.grants.readDisplayHomePath,
        ...others
      })
      const settings = createFolderSettings({
        ...access,
        owners: access,
        pickGrantableFolder,
        refreshFolders: channels.refreshFolders
      })
      // Made once for all handlers, because it remembers whom it has admitted. With a check for
      // each handler, a page admitted by get could be refused by remove.
      const isWorkSender = createSenderCheck(pageUrlOf)
      /** Settings can be opened on every surface. */
      const isAppSender = (clientId: number) => isAppPage(pageUrlOf(clientId))

      const answer = answerTo(isWorkSender)
      const change = answerTo(isAppSender)

      // The name given to answer or change is the one that the log shows, and it can differ from
      // the channel's, as addToSettings does. The bridge state is a stream, so it cannot go
      // through answerTo and makes its own check. It looks up the draft once, when the
      // subscription begins.
      return DesktopFolderAccessChannels.merge(FolderSettingsRpcs).of({
        "folderAccess.pick": answer("pick", channels.pickDesktopFolderAccessFolder),
        "folderAccess.get": answer("get", channels.getDesktopFolderAccessFolders),
        "folderAccess.remove": answer("remove", channels.removeDesktopFolderAccessFolder),
        "folderAccess.assign": answer("assign", channels.assignDesktopFolderAccess),
        "folderAccess.forRequest": answer("forRequest", channels.getDesktopFolderAccessForRequest),
        "folderAccess.getOfProject": answer("getOfProject", channels.getProjectFolders),
        "folderAccess.removeFromProject": answer("removeFromProject", channels.removeProjectFolder),
        "folderAccess.bridgeState": ({ chat }, { client }) =>
          Subscription.fromValues(
            isWorkSender(client.id)
              ? others.bridges.localBridgeStates(access.store.followDraft(chat))
              : Stream.fail(refuseSender("bridgeState"))
          ),
        "folderSettings.get": change("getSettings", settings.get),
        "folderSettings.add": change("addToSettings", ({ list }) => settings.add(list)),
        "folderSettings.remove": change("removeFromSettings", ({ list, folderId }) =>
          settings.remove(list, folderId)
        ),
        "folderSettings.setTier": change("setTier", ({ folderId, tier }) =>
          settings.setTier(folderId, tier)
        ),
        "folderSettings.setReadScope": change("setReadScope", ({ readScope }) =>
          settings.setReadScope(readScope)
        )
      })
    })
  )

/**
 * Taken from the picker's own type, so that a service it comes to need is asked of the layer, too.
 */
type PickerServices = Effect.Services<ReturnType<typeof pickDirectory>>

/**
 * Only pages of the work surface share folders. One document shows all surfaces in turn: whoever has begun
 * there may finish from elsewhere, or a new chat would lose its folders when its person looks away.
 */
export function createSenderCheck(pageUrlOf: (clientId: number) => string | null) {
  const admitted = new Set<number>()
  return function isBundledWorkPageSender(clientId: number): boolean {
    const url = pageUrlOf(clientId)
    // A page that has gone is refused even if it was admitted before.
    if (url === null) return false
    // Only a request made from the work surface admits a client. One at /chat is refused at first,
    // but is answered there once it has asked from /work.
    if (!admitted.has(clientId) && isWorkPage(url)) admitted.add(clientId)
    return admitted.has(clientId)
  }
}

/**
 * The whole origin has to be equal: a host that merely begins like the app's does not pass.
 */
const isAppPage = (url: string | null): url is string =>
  url !== null && new URL(url).origin === DESKTOP_APP_ORIGIN

/**
 * The origin is checked first, or a path like /work on any other site would count.
 */
const isWorkPage = (url: string): boolean =>
  isAppPage(url) && matchSurfaceRoute(new URL(url).pathname)?.surface === "work"

/**
 * Returns the error instead of throwing it, since one caller throws it and the other makes a
 * failed stream of it.
 */
function refuseSender(channel: string): DesktopFolderAccessError {
  log.warn("local_folder_sender_refused", { channel })
  return new DesktopFolderAccessError({ code: "sender_refused" })
}

function toFolderAccessError(channel: string, error: unknown): DesktopFolderAccessError {
  // A refusal has been logged where it was made, so it passes unchanged and is not logged twice.
  if (error instanceof DesktopFolderAccessError && error.code === "sender_refused") return error
  // An error without a code is told by its name.
  const { errorName, errorCode = errorName } = describeProcessFailure(error)
  const code = toShareableCode(errorCode)
  log.warn("local_folder_request_failed", { channel, code, error })
  return new DesktopFolderAccessError({ code })
}
