import {
  cn,
  IconBranch,
  SivoButton,
  SivoDivider,
  SivoDividerLabel
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { WendleMarkdown } from "../../../parts/markdown/index.ts"

/** As wide as what is said. */
const inColumn = "mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))]"

/** What was said before is the agent's memory, and no longer shown. */
export function ResumedNotice() {
  const t = useTranslations("Code")
  return (
    <SivoDivider className={cn(inColumn, "mb-6")}>
      <SivoDividerLabel className="text-muted">{t("session.thread.resumed")}</SivoDividerLabel>
    </SivoDivider>
  )
}

/** What stands above it was copied from another session. */
export function SessionForkBoundary({ onOpenSource }: { readonly onOpenSource: () => void }) {
  const t = useTranslations("Code")
  return (
    <SivoDivider className={inColumn}>
      <SivoDividerLabel>
        <SivoButton variant="ghost" size="sm" onClick={onOpenSource}>
          <IconBranch size={14} aria-hidden className="rotate-180" />
          {t("session.thread.fork.separator")}
        </SivoButton>
      </SivoDividerLabel>
    </SivoDivider>
  )
}

/** Stands for a part of the conversation that was taken out, so that the rest has room. */
export function ConversationSummaryNotice({ text }: { readonly text: string }) {
  const t = useTranslations("Code")
  return (
    <details className="group/summary -mx-hang rounded-card-md bg-muted px-hang py-2.5 text-ui-sm">
      <summary className="cursor-default font-medium text-muted">
        {t("session.thread.summary")}
      </summary>
      <div className="mt-2 [--markdown-hang:var(--hang)] text-read-sm">
        <WendleMarkdown isDone>{text}</WendleMarkdown>
      </div>
    </details>
  )
}
