/*
 * Shows one knowledge document beside a chat and lets its passages be commented on. The path of
 * the file is the query key: its answer feeds both the header, by way of
 * getKnowledgeBasePanelFileView, and the body, which is a text, a note that there is none, a
 * failure or a skeleton. Links and breadcrumbs do not navigate by themselves but call onOpen, and
 * the parent then hands in another file. Comments go to the composer of the chat, and a toast
 * tells when one was not taken.
 */
import { useQuery } from "@tanstack/react-query"
import { KNOWLEDGE_BASE_ROOT_PATH } from "#shared/records/knowledge/paths.ts"
import {
  IconXmark,
  LoadFailure,
  SivoButton,
  toast,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { toKnowledgeRoutePath } from "../../../parts/knowledge/index.ts"
import { ChatSidePanel, useFocusOfOpener } from "../../../parts/side-panel/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { ReviewComment } from "../../composer/index.ts"
import { useNameKnowledgeFile, type KnowledgeBasePanelProps } from "../../message-parts/index.ts"
import { KnowledgeBreadcrumb } from "../KnowledgeBreadcrumb.tsx"
import {
  CommentedKnowledgeText,
  type CommentedKnowledgeTextProps
} from "../text/CommentedKnowledgeText.tsx"
import type { KnowledgeLink } from "../text/resolveKnowledgeLink.ts"
import { DocumentSkeleton } from "./DocumentSkeleton.tsx"
import { getKnowledgeBasePanelFileView } from "./getKnowledgeBasePanelFileView.ts"
import { useKnowledgeReviewComments } from "./useKnowledgeReviewComments.ts"

/** A document of the knowledge beside a chat. Its passages can be commented on, for the assistant to mend. */
export function KnowledgeBasePanel({ file, onOpen, onClose }: KnowledgeBasePanelProps) {
  const t = useTranslations("Chat.knowledge_base")
  const { path, hash } = file
  // An answer counts as fresh for one second, so mounting again within that time does not fetch
  // again. If a later fetch fails, the old data is still there and the text stays, because the
  // body below asks for data before it asks for isError.
  const { data, isError, isFetching, refetch } = useQuery(
    procedureUtils.knowledgeBase.readerNode.queryOptions(
      { path: [...toKnowledgeRoutePath(path)] },
      { staleTime: 1000 }
    ),
    queryClient
  )
  useFocusOfOpener()
  const nameFile = useNameKnowledgeFile()
  // Breadcrumbs carry no hash, so what they open begins at its top.
  const openPath = (name: string, target: string): void => onOpen({ name, path: target })
  // KnowledgeText asks for the same function each time, since the context value of its links
  // depends on it. An empty hash is left out of the file altogether.
  const openLink = useSivoStableCallback((link: KnowledgeLink) =>
    onOpen({
      name: nameFile(link.target),
      path: link.target.path,
      ...(link.hash && { hash: link.hash })
    })
  )
  // Undefined until the first answer. Till then the header uses the name and path of the file that
  // was asked for, with no breadcrumbs.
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
      {/* Each document begins at its top. */}
      <div key={path} className="min-h-0 flex-1 overflow-y-auto px-5 pt-2 pb-8">
        {data && "document" in data ? (
          <CommentedText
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
      onClick={onClose}
    />
  )
}

/**
 * Supplies onAdd and onSend itself, which is why its props leave them out. It is mounted only for
 * a node with a document.
 */
function CommentedText(text: Omit<CommentedKnowledgeTextProps, "onAdd" | "onSend">) {
  const t = useTranslations("Chat.knowledge_base")
  const comments = useKnowledgeReviewComments()
  const send = async (comment: ReviewComment): Promise<void> => {
    // False covers several cases: no composer, an empty or repeated wish, input that does not
    // validate, or a message that was not sent.
    if (!(await comments.send(comment))) toast.error(t("not_sent"))
  }
  return (
    <CommentedKnowledgeText
      {...text}
      onAdd={(comment) => {
        // Also false when no composer is there, as its updater then never runs.
        if (!comments.add(comment)) toast.error(t("not_added"))
      }}
      onSend={(comment) => void send(comment)}
    />
  )
}
