/*
 * Shows a bot's instructions as rendered markdown and lets its user edit them in place. A query
 * reads the stored text, which seeds a draft that is opened once for the mounted panel; from then
 * on the draft owns the text on screen, and later reads are fed into it. A save lifts the draft's
 * hold for a single flush, and the callback handed to the draft reads the query again, so that the
 * service's version finds its way back.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { openInstructionsDraft, toDate } from "../../../bots/documents/index.ts"
import { useDadiVudClient, useDadiVudTRPC, withPatience } from "../../../bots/procedures/index.ts"
import { LateMarkdownEditor } from "../../../editors/markdown-editor/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import { WendleMarkdown } from "../../../parts/markdown/index.ts"
import { ChangedElsewhereAlert, SaveStatus } from "../../../parts/saving/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useHasUnsaved, type SavedText } from "../../../service/text-drafts/index.ts"
import { answerMarkdownComponents } from "../../../talk/message-parts/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { PanelColumn } from "./PanelColumn.tsx"
import { TabAlert } from "./TabAlert.tsx"
import { TabOnceReady } from "./TabOnceReady.tsx"
import { TabSkeleton } from "./TabSkeleton.tsx"

/** What a bot goes by. It gets no half sentence: what is typed goes there when its user saves. */
export const BotInstructionsTab = () => (
  <TabOnceReady shape="detail">
    <ReadyInstructionsTab />
  </TabOnceReady>
)

function ReadyInstructionsTab() {
  const t = useTranslations("Bots.panels.instructions")
  const { saved, isError, isRefetching, refetch } = useInstructions()
  // Asked before the error, because the query keeps its data when a later refetch fails. The other
  // way round, one failed refetch would take the panel away, and the mounted draft with it.
  if (saved) return <InstructionsPanel saved={saved} onSaved={() => void refetch()} />
  if (!isError) return <TabSkeleton shape="detail" />
  return (
    <div className="m-auto grid justify-items-center gap-3 p-6 text-ui-sm">
      <TabAlert>{t("failed")}</TabAlert>
      <SivoButton variant="secondary" isLoading={isRefetching} onClick={() => void refetch()}>
        {t("retry")}
      </SivoButton>
    </div>
  )
}

/** As the service has them. Null as long as nobody knows. */
function useInstructions() {
  const { botId, state } = useBotPageHost()
  const { instructions } = useDadiVudTRPC()
  const { data, isError, isRefetching, refetch } = useQuery(
    { ...instructions.read.queryOptions({ botId }), ...withPatience },
    queryClient
  )
  const change = state.documentsChange ?? null
  // Starts with the change known at mount, so the first run of the effect asks for nothing on top
  // of the query's own first read. If the value goes from A to B, there is one refetch, and B is
  // remembered.
  const readChange = useRef(change)
  useEffect(() => {
    if (readChange.current === change) return
    readChange.current = change
    // Another window may have saved them.
    void refetch()
  }, [change, refetch])
  // The object stays the same as long as the data does. The panel hands it to the draft in an
  // effect that depends on it, so a fresh object in each render would run that effect each time.
  const saved = useMemo(
    (): SavedText | null =>
      data
        ? { content: data.text, versionId: data.version, updatedAt: toDate(data.updatedAt) }
        : null,
    [data]
  )
  return { saved, isError, isRefetching, refetch }
}

interface InstructionsPanelProps {
  readonly saved: SavedText
  readonly onSaved: () => void
}

function InstructionsPanel({ saved, onSaved }: InstructionsPanelProps) {
  const t = useTranslations("Bots.panels.instructions")
  const { botId, state } = useBotPageHost()
  const { session } = useAuthenticatedSession()
  const client = useDadiVudClient()
  // Opened in the state initializer, so that a rerender doesn't open a second draft. It keeps the
  // session, the text and the callback of the first render; newer texts reach it through takeIn.
  const [draft] = useState(() =>
    openInstructionsDraft(client, botId, { account: session, saved, onSaved })
  )
  useEffect(() => draft.takeIn(saved), [draft, saved])
  const text = useSyncExternalStore(draft.subscribe, draft.getState)
  const [isEditing, setIsEditing] = useState(false)
  // The check below runs in each render, so edit mode can't be left while something is unsaved: it
  // would be switched on again at once. That is why save and discard leave it only when nothing is
  // left to send.
  const isChanged = useHasUnsaved(draft)
  // What an earlier page has left goes on.
  if (isChanged && !isEditing) setIsEditing(true)
  // The hold is back before the result is looked at, so it also returns after a flush that gives
  // false. In that case the editor stays open with the text still in it.
  const save = async (): Promise<void> => {
    draft.hold(false)
    const isSaved = await draft.flush()
    draft.hold(true)
    if (isSaved) setIsEditing(false)
  }
  // Puts the saved text back first and then asks whether anything is still unsaved. Say "A" is
  // saved and sending "B" has failed: the draft goes back to "A", and if it still counts as
  // unsaved, "A" is sent to overwrite a "B" that may have arrived.
  const discard = (): void => {
    draft.change(draft.saved.content)
    // A save that has failed may have arrived all the same.
    if (draft.hasUnsaved()) void save()
    else setIsEditing(false)
  }
  // While text.other is set, the discard and save buttons give way to the alert, whose answer goes
  // to draft.choose, and the editor gets the other text to compare with.
  return (
    <div className="flex size-full flex-col bg-default">
      <header className="flex min-h-10 shrink-0 items-center gap-2 border-b border-default px-4 text-ui-xs">
        <p className="min-w-0 flex-1 py-1 text-subtle">{t("hint")}</p>
        {(text.status === "error" || text.status === "saved") && (
          <SaveStatus {...text} onRetry={() => void save()} />
        )}
        {isEditing && !text.other && (
          <>
            <SivoButton variant="ghost" size="sm" onClick={discard}>
              {t("discard")}
            </SivoButton>
            <SivoButton size="sm" isDisabled={!isChanged} onClick={() => void save()}>
              {t("save")}
            </SivoButton>
          </>
        )}
        {!isEditing && (
          <SivoButton variant="secondary" size="sm" onClick={() => setIsEditing(true)}>
            {t("edit")}
          </SivoButton>
        )}
      </header>
      {text.other && <ChangedElsewhereAlert className="m-2" onChoose={draft.choose} />}
      {isEditing ? (
        <LateMarkdownEditor
          label={t("field", { bot: state.botName })}
          content={text.content}
          comparedContent={text.other?.content ?? null}
          onMarkdownChange={draft.change}
          onSave={() => void save()}
        />
      ) : (
        <PanelTabFrame>
          <PanelColumn>
            <InstructionsText text={text.content} />
          </PanelColumn>
        </PanelTabFrame>
      )}
    </div>
  )
}

/**
 * Text of nothing but spaces and line breaks counts as empty too, since it would render as a blank
 * tab.
 */
function InstructionsText({ text }: { readonly text: string }) {
  const t = useTranslations("Bots.panels.instructions")
  if (text.trim() === "") return <p className="text-ui-sm text-muted">{t("empty")}</p>
  return <WendleMarkdown components={answerMarkdownComponents}>{text}</WendleMarkdown>
}
