import { useQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { openInstructionsDraft, toDate } from "../../../bots/documents/index.ts"
import { useDadiVudClient, useDadiVudTRPC, withPatience } from "../../../bots/procedures/index.ts"
import { LateMarkdownEditor } from "../../../editors/markdown-editor/index.ts"
import { ChangedElsewhereAlert, SaveStatus } from "../../../parts/saving/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useHasUnsaved, type SavedText } from "../../../service/text-drafts/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { TabSkeleton } from "./TabSkeleton.tsx"

/** What a bot goes by. It gets no half sentence: what is typed goes there when its user saves. */
export function BotInstructionsTab() {
  const t = useTranslations("Bots.panels.instructions")
  const { botId, state } = useBotPageHost()
  const { instructions } = useDadiVudTRPC()
  const query = useQuery(
    { ...instructions.read.queryOptions({ botId }), ...withPatience },
    queryClient
  )
  const { data, isError, isRefetching, refetch } = query
  const change = state.documentsChange ?? null
  const readChange = useRef(change)
  useEffect(() => {
    if (readChange.current === change) return
    readChange.current = change
    // Another window may have saved them.
    void refetch()
  }, [change, refetch])
  const saved = useMemo(
    (): SavedText | null =>
      data
        ? { content: data.text, versionId: data.version, updatedAt: toDate(data.updatedAt) }
        : null,
    [data]
  )
  if (saved) return <Instructions saved={saved} onSaved={() => void refetch()} />
  if (!isError) return <TabSkeleton shape="detail" />
  return (
    <div role="alert" className="m-auto grid justify-items-center gap-3 p-6 text-ui-sm">
      {t("failed")}
      <SivoButton variant="secondary" isLoading={isRefetching} onClick={() => void refetch()}>
        {t("retry")}
      </SivoButton>
    </div>
  )
}

interface InstructionsProps {
  readonly saved: SavedText
  readonly onSaved: () => void
}

function Instructions({ saved, onSaved }: InstructionsProps) {
  const t = useTranslations("Bots.panels.instructions")
  const { botId, state } = useBotPageHost()
  const { session } = useAuthenticatedSession()
  const client = useDadiVudClient()
  const [draft] = useState(() =>
    openInstructionsDraft(client, botId, { account: session, saved, onSaved })
  )
  useEffect(() => draft.takeIn(saved), [draft, saved])
  const text = useSyncExternalStore(draft.subscribe, draft.getState)
  const [isBegun, setIsEditing] = useState(false)
  const isChanged = useHasUnsaved(draft)
  // What an earlier page has left goes on.
  const isEditing = isBegun || isChanged
  const save = async (): Promise<void> => {
    draft.hold(false)
    const isSaved = await draft.flush()
    draft.hold(true)
    if (isSaved) setIsEditing(false)
  }
  const discard = (): void => {
    draft.change(draft.saved.content)
    setIsEditing(false)
  }
  return (
    <div className="flex size-full flex-col bg-default">
      <header className="flex min-h-10 shrink-0 items-center gap-2 border-b border-default px-4 text-ui-xs">
        <p className="min-w-0 flex-1 truncate text-subtle">{t("hint")}</p>
        {(text.status === "error" || text.status === "saved") && (
          <SaveStatus {...text} onRetry={() => void save()} />
        )}
        {isEditing ? (
          <>
            <SivoButton variant="ghost" size="sm" onClick={discard}>
              {t("discard")}
            </SivoButton>
            <SivoButton size="sm" isDisabled={!isChanged} onClick={() => void save()}>
              {t("save")}
            </SivoButton>
          </>
        ) : (
          <SivoButton variant="secondary" size="sm" onClick={() => setIsEditing(true)}>
            {t("edit")}
          </SivoButton>
        )}
      </header>
      {text.other && (
        <ChangedElsewhereAlert className="m-2" onChoose={(whose) => draft.choose(whose)} />
      )}
      {text.content.trim() === "" && !isEditing ? (
        <p className="m-auto text-ui-sm text-muted">{t("empty")}</p>
      ) : (
        <LateMarkdownEditor
          label={t("field", { bot: state.botName })}
          content={text.content}
          isReadOnly={!isEditing}
          onMarkdownChange={draft.change}
          onSave={() => void save()}
        />
      )}
    </div>
  )
}
