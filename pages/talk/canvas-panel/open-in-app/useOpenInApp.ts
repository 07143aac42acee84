/*
 * Puts a document's file into a storage service and opens the address it gets back in an app on
 * the web. The document's type picks the app, the app's storage picks the connector, and without
 * both there is no opening. `open` and `goOn` run the same upload, which leaves the state idle,
 * `needs_connection` or `failed`. After a sign-in, `goOn` starts that upload over, called by the
 * connector dialog or by `useResumedOpening`.
 */
import { useQuery } from "@tanstack/react-query"
import { useState, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  buildOpenCanvaInAppRedirectUrl,
  dismissOpenCanvaInAppPopover,
  findUploadTool,
  getOpenCanvaInAppErrorType,
  isUploadExcludedByAdmin,
  resolveUploadIntegration,
  type ConnectorTool,
  type OpenCanvaInAppState
} from "../../../parts/storage-uploads/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useAskedLinkOpener } from "../../message-parts/index.ts"
import { findStorageApp, type StorageApp } from "./storageApps.ts"
import { fetchStorageTools, uploadCanva, UploadTooLarge, type CanvaUpload } from "./uploadCanva.ts"
import { useResumedOpening } from "./useResumedOpening.ts"

export interface AppOpening {
  readonly app: StorageApp
  /** Of its storage service. */
  readonly connector: Connector
  /** Where whoever signs in to it comes back to, to go on. */
  readonly returnUrl: string
  readonly state: OpenCanvaInAppState
  /**
   * An upload that fails ends up in `state` instead of rejecting, so callers can drop the promise.
   */
  readonly open: () => Promise<void>
  /** The storage service is connected now: goes on with what it was connected for. */
  readonly goOn: () => Promise<void>
  readonly dismiss: () => void
  /** Asks before it leaves the app. */
  readonly question: ReactNode
}

export interface OpenInAppOptions extends Pick<CanvaUpload, "readDeck"> {
  /** Gives the document with all that has been typed. */
  readonly readCanva?: () => Promise<CanvasRecord>
}

/** Opens a whole document in an app on the web, by way of a storage service. Null where there is none. */
export function useOpenInApp(
  canva: CanvasRecord,
  { readCanva = async () => canva, readDeck }: OpenInAppOptions = {}
): AppOpening | null {
  const { openLink, question } = useAskedLinkOpener()
  const [state, setState] = useState<OpenCanvaInAppState>({ type: "idle" })
  const read = procedureUtils.integrations.connectorIntegrationsWithCredentialStatus.queryOptions()
  // A document of version 0 gets no app, and without an app the connectors aren't asked for
  // either.
  const app = canva.version > 0 ? findStorageApp(canva.type) : undefined
  const { data: connectors } = useQuery({ ...read, enabled: app !== undefined }, queryClient)
  const connector = connectors?.find(({ name }) => name === app?.storage)
  const canOpen = app && connector && !isUploadExcludedByAdmin(app.storage, connector)
  const opening = canOpen ? toOpening(app, connector) : null
  // Called with null too, since hooks must run on each render; it acts once an opening is there.
  useResumedOpening(canva, opening)
  return opening

  function toOpening(app: StorageApp, connector: Connector): AppOpening {
    const upload = async (type: "uploading" | "uploading_after_connection"): Promise<void> => {
      const uploaded = { canvaId: canva.id, canvaType: canva.type, canvaVersion: canva.version }
      const askToConnect = {
        type: "needs_connection",
        integrationId: connector.id,
        ...uploaded
      } as const
      setState({ type, ...uploaded })
      try {
        // With a `staleTime` of 0 the cached list doesn't count, so a connection made a moment ago
        // is seen.
        const current = await queryClient.fetchQuery({ ...read, staleTime: 0 })
        let tools: readonly ConnectorTool[] = []
        // Keeps the tools that are fetched on the way, to find the upload tool by name below. If
        // nothing is fetched, the list stays empty.
        const target = await resolveUploadIntegration(app.storage, current, async (id) => {
          tools = await fetchStorageTools(id)
          return tools
        })
        // Has to come before the look at the tools: a missing tool would otherwise be told as a
        // failure instead of a request to connect.
        if (target.type === "needs_connection") {
          setState(askToConnect)
          return
        }
        const toolName = findUploadTool(app.storage, tools)?.name
        if (target.type === "unavailable" || toolName === undefined) {
          throw new Error("The storage service takes no files")
        }
        const { integration, maxBase64Length } = target
        const integrationId = integration.id
        // Read only once there is a place to put it, so it holds what was typed until now. The
        // state keeps the id and version of the `canva` from the render.
        const file = { canva: await readCanva(), readDeck }
        // With a limit of 4 and content of 8 characters, `uploadCanva` throws `UploadTooLarge`,
        // and the state becomes `failed` with `payload_too_large`.
        openLink(await uploadCanva({ ...file, integrationId, toolName, maxBase64Length }))
        setState({ type: "idle" })
      } catch (error) {
        const errorType =
          error instanceof UploadTooLarge ? "payload_too_large" : getOpenCanvaInAppErrorType(error)
        // Its sign-in has ended meanwhile.
        setState(
          errorType === "needs_auth" ? askToConnect : { type: "failed", errorType, ...uploaded }
        )
      }
    }
    return {
      app,
      connector,
      returnUrl: buildOpenCanvaInAppRedirectUrl({
        app: app.name,
        canva,
        currentUrl: location.href
      }),
      state,
      open: () => upload("uploading"),
      goOn: () => upload("uploading_after_connection"),
      // Passed as an updater: React calls it with the current state, not the one of this render.
      dismiss: () => setState(dismissOpenCanvaInAppPopover),
      question
    }
  }
}
