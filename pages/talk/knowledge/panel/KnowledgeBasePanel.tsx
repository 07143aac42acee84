import { useQuery } from "@tanstack/react-query"
import { useRef } from "react"
import { KNOWLEDGE_BASE_ROOT_PATH } from "#shared/records/knowledge/paths.ts"
import {
  IconXmark,
  LoadFailure,
  SivoButton,
  toast,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getKnowledgeBaseFileName,
  toKnowledgeRoutePath,
  toKnowledgeUri
} from "../../../parts/knowledge/index.ts"
import { ChatSidePanel, useFocusOfOpener } from "../../../parts/side-panel/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { ReviewComment } from "../../composer/index.ts"
import type { KnowledgeBasePanelProps } from "../../message-parts/index.ts"
import { ReviewCommentSelectionPopover, type SelectedPassage } from "../../passages/index.ts"
import { KnowledgeBreadcrumb } from "../KnowledgeBreadcrumb.tsx"
import { KNOWLEDGE_TEXT_SELECTOR, KnowledgeText } from "../text/KnowledgeText.tsx"
import type { KnowledgeLink } from "../text/resolveKnowledgeLink.ts"
import { DocumentSkeleton } from "./DocumentSkeleton.tsx"
import { getKnowledgeBasePanelFileView } from "./getKnowledgeBasePanelFileView.ts"
import { useKnowledgeReviewComments } from "./useKnowledgeReviewComments.ts"

/** A document of the knowledge beside a chat. Its passages can be commented on, for the assistant to mend. */
export function KnowledgeBasePanel({ file, onOpen, onClose }: KnowledgeBasePanelProps) {
  const t = useTranslations("Chat.knowledge_base")
  const { path, hash } = file
  const { data, isError, isFetching, refetch } = useQuery(
    procedureUtils.knowledgeBase.readerNode.queryOptions(
      { path: [...toKnowledgeRoutePath(path)] },
      { staleTime: 1000 }
    ),
    queryClient
  )
  useFocusOfOpener()
  const openPath = (name: string, target: string): void => onOpen({ name, path: target })
  const openLink = useSivoStableCallback((link: KnowledgeLink) =>
    onOpen({
      name: getKnowledgeBaseFileName(link.target.path),
      path: link.target.path,
      ...(link.hash && { hash: link.hash })
    })
  )
  const view = data && getKnowledgeBasePanelFileView(data)
  return (
    <ChatSidePanel label={view?.presentation.title ?? file.name}>
      <header className="flex h-10 shrink-0 items-center justify-between gap-2 ps-5 pe-2">
        <KnowledgeBreadcrumb
          breadcrumbs={view?.presentation.breadcrumbs ?? []}
          current={{
            label: view?.presentation.title ?? file.name,
            path: view?.routePath ?? toKnowledgeRoutePath(path)
          }}
          onCrumb={(crumb) =>
            openPath(crumb.label, [KNOWLEDGE_BASE_ROOT_PATH, ...crumb.path].join("/"))
          }
          onSelect={({ label, absolutePath }) => openPath(label, absolutePath)}
        />
        <KnowledgeBasePanelActions onClose={onClose} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto px-5 pt-2 pb-8">
        {data && "document" in data ? (
          <CommentedText
            key={path}
            content={data.document.content}
            path={data.document.target.path}
            canComment={!data.document.readOnly}
            {...(hash !== undefined && { hash })}
            onOpen={openLink}
          />
        ) : data ? (
          <p className="text-muted">{t("no_text")}</p>
        ) : isError && !isFetching ? (
          <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
        ) : (
          <DocumentSkeleton />
        )}
      </div>
    </ChatSidePanel>
  )
}

function KnowledgeBasePanelActions({ onClose }: { readonly onClose: () => void }) {
  const t = useTranslations("Chat.knowledge_base.actions")
  return (
    <SivoButton
      variant="ghost"
      size="xs"
      mode="icon-only"
      icon={IconXmark}
      aria-label={t("close_panel")}
      title={t("close_panel")}
      onClick={onClose}
    />
  )
}

interface CommentedTextProps {
  readonly content: string
  readonly path: string
  readonly hash?: string
  readonly canComment: boolean
  readonly onOpen: (link: KnowledgeLink) => void
}

function CommentedText({ canComment, ...text }: CommentedTextProps) {
  const t = useTranslations("Chat.knowledge_base")
  const frame = useRef<HTMLDivElement>(null)
  const comments = useKnowledgeReviewComments()
  const comment = ({ passage }: SelectedPassage, instruction: string): ReviewComment => ({
    id: crypto.randomUUID(),
    type: "comment",
    instruction,
    source: { type: "url", url: toKnowledgeUri(text.path) },
    anchor: { type: "text", ...passage }
  })
  const send = async (wish: ReviewComment): Promise<void> => {
    if (!(await comments.send(wish))) toast.error(t("not_sent"))
  }
  return (
    <div ref={frame}>
      <KnowledgeText {...text} />
      {canComment && (
        <ReviewCommentSelectionPopover
          frame={frame}
          rootSelector={KNOWLEDGE_TEXT_SELECTOR}
          onAdd={(selected, instruction) => {
            if (!comments.add(comment(selected, instruction))) toast.error(t("not_added"))
          }}
          onSend={(selected, instruction) => void send(comment(selected, instruction))}
        />
      )}
    </div>
  )
}
