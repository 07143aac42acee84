/*
 * Turns a save status into a short text, or into an empty element when idle, which stays in the
 * document so that screen readers announce the next change.
 */
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SaveStatus } from "./useSaveStatus.ts"

/** Its place stays, so that nothing beside it moves. */
export function SaveStatusText({ status }: { readonly status: SaveStatus }) {
  // The status itself is the key of its text, so a new one needs a translation.
  const t = useTranslations("Shared.connectors.detail.saveStatus")
  return (
    <SivoTypographySpan
      role="status"
      size="xs"
      variant={status === "error" ? "destructive" : "subtle"}
      className="min-h-4"
    >
      {status !== "idle" && t(status)}
    </SivoTypographySpan>
  )
}
