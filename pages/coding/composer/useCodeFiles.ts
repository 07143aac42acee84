/*
 * Connects a composer's file list to the uploads of a coding session and keeps the files usable
 * when the message goes elsewhere. Uploaded files carry the message key and place they were
 * uploaded for. New uploads reuse that key, so that the files of one message stay together, and a
 * change of place sends the files again that lie at another one.
 */
import { useEffect, useMemo, type RefObject } from "react"
import { toast, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  useCodeTelemetry,
  useCodeTRPCClient,
  type CodeTelemetryContext
} from "../../service/code-procedures/index.ts"
import { sendFileAgain, useComposerFiles, useFileDrops } from "../../talk/attachments/index.ts"
import { getFileId, type ChatInputFile, type ChatInputHandle } from "../../talk/composer/index.ts"
import { createCodeUpload } from "./uploads/createCodeUpload.ts"
import type { CodeUploadTarget } from "./uploads/uploadTarget.ts"

export interface CodeFilesOptions {
  readonly getTarget: () => CodeUploadTarget | Promise<CodeUploadTarget>
  readonly ensureMessageKey: () => string
  readonly telemetryContext: CodeTelemetryContext
  readonly canUseFileUpload: boolean
}

/** What a composer needs to take files for a coding session. */
export function useCodeFiles(
  input: RefObject<ChatInputHandle | null>,
  { telemetryContext, canUseFileUpload, ...options }: CodeFilesOptions
) {
  const client = useCodeTRPCClient()
  const { trackCodeEvent } = useCodeTelemetry(telemetryContext)
  // The memo below depends on these callbacks, so the upload function lasts across renders only
  // while they keep their identity.
  const getTarget = useSivoStableCallback(options.getTarget)
  const makeMessageKey = useSivoStableCallback(options.ensureMessageKey)
  const track = useSivoStableCallback(trackCodeEvent)
  const upload = useMemo(() => {
    // Read at upload time, not at render. A key found on a file already in the composer wins over
    // a new one, because a message can bring along only files uploaded under its own key.
    const ensureMessageKey = () =>
      getMessageKeyOf(input.current?.getValues().files ?? []) ?? makeMessageKey()
    return createCodeUpload({ client, getTarget, ensureMessageKey, track })
  }, [client, getTarget, input, makeMessageKey, track])
  const files = useComposerFiles(input, { productType: "code", upload })
  // Null while uploads are not allowed, so no handler is given for dropped files.
  useFileDrops(canUseFileUpload ? files.onFiles : null)
  return files
}

/** Brings files to another reader. Those whose content is gone stay behind. */
export function useSendFilesAgain(
  input: RefObject<ChatInputHandle | null>
): (isMeant: (file: ChatInputFile) => boolean) => void {
  const t = useTranslations("Code.composer")
  return useSivoStableCallback((isMeant: (file: ChatInputFile) => boolean) => {
    const composer = input.current
    const files = composer?.getValues().files ?? []
    // The filter does the work as well: each file that is meant is sent again here, and those for
    // which that fails are collected. The order of the two conditions keeps the other files from
    // being sent.
    const lost = new Set(
      files.filter((file) => isMeant(file) && !sendFileAgain(file)).map(getFileId)
    )
    if (lost.size === 0) return
    // Works on the list as it is by then and matches by id, so other changes to the files are
    // kept.
    composer?.setFiles((now) => now.filter((file) => !lost.has(getFileId(file))))
    toast.info(t("files_left_behind"))
  })
}

/** Brings the files along to another place, since a message takes only what lies at its own. */
export function useFilesAtPlace(input: RefObject<ChatInputHandle | null>, place: string): void {
  const sendAgain = useSendFilesAgain(input)
  useEffect(() => {
    // A file without a known place counts as lying here and is left alone. With place "s1", a file
    // uploaded for "local" is sent again and one for "s1" is not.
    sendAgain((file) => (getUploadedFor(file)?.place ?? place) !== place)
  }, [sendAgain, place])
}

/** The message that the files were uploaded for: no other one can bring them along. */
export const getMessageKeyOf = (files: readonly ChatInputFile[]): string | undefined =>
  files.map((file) => getUploadedFor(file)?.messageKey).find((key) => key !== undefined)

/**
 * Undefined for files that are still uploading, have failed or are referenced in another way: they
 * are bound to no message yet.
 */
function getUploadedFor(file: ChatInputFile) {
  if (file.is !== "local-file" || file.upload.status !== "uploaded") return undefined
  const { reference } = file.upload
  return reference.referenceType === "message_file" ? reference.uploadedFor : undefined
}
