import { useEffect, useMemo, type RefObject } from "react"
import { toast, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  useCodeTelemetry,
  useCodeTRPCClient,
  type CodeTelemetryContext
} from "../../service/code-procedures/index.ts"
import { sendFileAgain, useComposerFiles, useFileDrops } from "../../talk/attachments/index.ts"
import type { ChatInputFile, ChatInputHandle } from "../../talk/composer/index.ts"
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
  const getTarget = useSivoStableCallback(options.getTarget)
  const makeMessageKey = useSivoStableCallback(options.ensureMessageKey)
  const track = useSivoStableCallback(trackCodeEvent)
  const upload = useMemo(() => {
    const ensureMessageKey = () =>
      getMessageKeyOf(input.current?.getValues().files ?? []) ?? makeMessageKey()
    return createCodeUpload({ client, getTarget, ensureMessageKey, track })
  }, [client, getTarget, input, makeMessageKey, track])
  const files = useComposerFiles(input, { productType: "code", upload })
  useFileDrops(canUseFileUpload ? files.onFiles : null)
  return files
}

/** Brings the files along to another place, since a message takes only what lies at its own. */
export function useFilesAtPlace(input: RefObject<ChatInputHandle | null>, place: string): void {
  const t = useTranslations("Code.composer")
  const move = useSivoStableCallback((to: string) => {
    input.current?.setFiles((files) => {
      const kept = files.filter((file) => {
        const at = getUploadedFor(file)?.place
        return at === undefined || at === to || sendFileAgain(file)
      })
      if (kept.length === files.length) return files
      toast.info(t("files_left_behind"))
      return kept
    })
  })
  useEffect(() => move(place), [move, place])
}

/** The message that the files were uploaded for: no other one can bring them along. */
export const getMessageKeyOf = (files: readonly ChatInputFile[]): string | undefined =>
  files.map((file) => getUploadedFor(file)?.messageKey).find((key) => key !== undefined)

function getUploadedFor(file: ChatInputFile) {
  if (file.is !== "local-file" || file.upload.status !== "uploaded") return undefined
  const { reference } = file.upload
  return reference.referenceType === "message_file" ? reference.uploadedFor : undefined
}
