/*
 * Subscribes to the dictation transcripts of the main process and offers a copy function that
 * reports its outcome as a toast.
 */
import { useMemo } from "react"
import type { DictationHistoryRpcs } from "#shared/desktop/dictation/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSnapshotWhile } from "../../../base/rpc/index.ts"

export interface DictationHistory {
  /** The latest first. */
  readonly transcripts: readonly { readonly id: string; readonly text: string }[]
  readonly copy: (id: string) => void
}

/** What the person has dictated lately; undefined until it is known. */
export function useDictationHistory(): DictationHistory | undefined {
  const t = useTranslations("General.command_k.dictations")
  const runtime = useRpcRuntime<typeof DictationHistoryRpcs>()
  // Kept for as long as the runtime is the same; otherwise each render would ask for another
  // subscription.
  const store = useMemo(() => runtime.subscription("dictation.transcripts"), [runtime])
  const snapshot = useSnapshotWhile(store, true)
  // Every status but "ready" looks alike to callers.
  if (snapshot.status !== "ready") return undefined
  return {
    transcripts: snapshot.value,
    // Both outcomes are handled here, so callers neither wait nor catch.
    copy: (id) =>
      void valueOrThrow(runtime.command("dictation.copy", { id })).then(
        () => toast.success(t("copied")),
        () => toast.error(t("notCopied"))
      )
  }
}
