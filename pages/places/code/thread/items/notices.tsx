import type { Project } from "#shared/service/code/projects.ts"
import {
  IconBranch,
  IconTriangleWarning,
  SivoButton,
  SivoDivider,
  SivoDividerLabel
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { WendleMarkdown } from "../../../../parts/markdown/index.ts"

/** Where the session went on after it had ended. */
export function ResumedNotice() {
  const t = useTranslations("Code")
  return (
    <SivoDivider>
      <SivoDividerLabel className="text-muted">{t("session.thread.resumed")}</SivoDividerLabel>
    </SivoDivider>
  )
}

/** What stands above it was copied from another session. */
export function SessionForkBoundary({ onOpenSource }: { readonly onOpenSource: () => void }) {
  const t = useTranslations("Code")
  return (
    <SivoDivider>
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

export function QuotedReplyCaption({ children }: { readonly children: string }) {
  return (
    <p dir="auto" title={children} className="truncate text-ui-sm text-muted">
      {children}
    </p>
  )
}

interface ImageAttachmentHintProps {
  /** How pictures reach the model. */
  readonly imageDelivery: string | undefined
}

/** The model can't see pictures by itself: it only gets their names. */
export function ImageAttachmentHint({ imageDelivery }: ImageAttachmentHintProps) {
  const t = useTranslations("Code")
  if (imageDelivery !== "resource_link") return null
  return (
    <p role="status" className="flex items-center gap-1.5 text-ui-xs text-muted">
      <IconTriangleWarning size={14} aria-hidden className="shrink-0" />
      {t("image_attachment_hint")}
    </p>
  )
}

interface ProjectTooltipLabelProps {
  readonly project: Project
  readonly label: string
}

/** The name of a project, and the folders of this machine that belong to it. */
export function ProjectTooltipLabel({ project, label }: ProjectTooltipLabelProps) {
  const folders = project.kind === "local" ? project.rootPaths : []
  if (folders.length === 0) return label
  return (
    <>
      {label}
      {folders.map((folder) => (
        <span key={folder} dir="ltr" className="block font-mono wrap-anywhere">
          {folder}
        </span>
      ))}
    </>
  )
}
