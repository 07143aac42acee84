import { getLogger } from "../../../base/telemetry/index.ts"
import type { AttachmentStore } from "../attachments/AttachmentStore.ts"
import type { LocalCodeProvider } from "../contract/CodeRequestContext.ts"
import { isAppServerNotFound } from "../local/appServerErrorCode.ts"

const logger = getLogger("CodeAttachments")

/** Clears the files of sessions that are gone, and of messages that nobody sent. Nobody waits for it. */
export function sweepAttachmentCache(
  attachments: Pick<AttachmentStore, "sweep">,
  localCodeProvider: Pick<LocalCodeProvider, "getOrStart">
): void {
  /** In doubt it does. */
  const sessionExists = async (id: string): Promise<boolean> => {
    const localCode = await localCodeProvider.getOrStart()
    if (!localCode) return true
    return localCode.sessionRoutes.byId({ id }).then(
      () => true,
      (error: unknown) => !isAppServerNotFound(error)
    )
  }
  attachments
    .sweep(sessionExists)
    .catch((error: unknown) => logger.warn("Attachment cache sweep failed", { error }))
}
