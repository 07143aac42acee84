/*
 * Shows the page on which a project is started from one sentence. The stored draft is loaded
 * first, and only then is the form mounted, because it takes its initial pieces from the draft
 * once. From then on the pieces are the source for the room's text, the suggested name and the
 * member ids. Starting goes through `useStartProject`, whose state locks the editor or names the
 * message to show.
 */
import { useEffect, useId, useRef, useState } from "react"
import { MAX_ROOM_POST_LENGTH } from "#shared/service/bots/projects.ts"
import {
  IconFolderPlus,
  PageLayout,
  SivoButton,
  SivoSkeleton
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { BotProjectsProvider } from "../../bots/projects/index.ts"
import { usePageStore } from "../../service/account-change/index.ts"
import { isFieldInUse, isOverlayInUse } from "../../talk/composer/index.ts"
import { useNewProjectDraft } from "./draft/newProjectDraft.ts"
import { LeadCard } from "./lead/LeadCard.tsx"
import { shownNameOf } from "./lead/suggestedName.ts"
import { useSuggestedName } from "./lead/useSuggestedName.ts"
import { EnterKey } from "./pieces/EnterKey.tsx"
import { memberIdsOf, toRoomText, wordsOf } from "./sentence/pieces.ts"
import { SentenceEditor, type SentenceEditorHandle } from "./sentence/SentenceEditor.tsx"
import { draftsMade, useStartProject } from "./useStartProject.ts"

/**
 * The draft is stored under this one key, so leaving the page and coming back finds the same
 * sentence.
 */
const DRAFT_KEY = "new project"

export interface NewProjectPageProps {
  readonly onCancel: () => void
  readonly onCreated: (projectId: string) => void
}

/** A project begins with the sentence that says what it is for. */
export function NewProjectPage({ onCancel, onCreated }: NewProjectPageProps) {
  const t = useTranslations("Bots.new_project")
  return (
    <BotProjectsProvider>
      <PageLayout className="h-full">
        <PageLayout.Header icon={IconFolderPlus}>
          <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
          <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
          <PageLayout.Header.MainActions>
            <SivoButton variant="secondary" onClick={onCancel}>
              {t("cancel")}
            </SivoButton>
          </PageLayout.Header.MainActions>
        </PageLayout.Header>
        <PageLayout.Content>
          <Loaded onCreated={onCreated} />
        </PageLayout.Content>
      </PageLayout>
    </BotProjectsProvider>
  )
}

type FormProps = Pick<NewProjectPageProps, "onCreated">

function Loaded({ onCreated }: FormProps) {
  const draft = useNewProjectDraft(DRAFT_KEY)
  // Serves as the form's key. When it changes, React mounts a new form, which reads its pieces
  // from the draft again instead of keeping the old ones in state.
  const made = usePageStore(draftsMade)
  // What was written before comes within a moment.
  return draft.isLoaded ? (
    <NewProjectForm key={made} draft={draft} onCreated={onCreated} />
  ) : (
    <SivoSkeleton className="mx-auto h-48 w-full max-w-156 rounded-card-md" />
  )
}

interface NewProjectFormProps extends FormProps {
  /**
   * Must be loaded already: the form doesn't wait for it.
   */
  readonly draft: ReturnType<typeof useNewProjectDraft>
}

function NewProjectForm({ draft, onCreated }: NewProjectFormProps) {
  const t = useTranslations("Bots.new_project")
  const editor = useRef<SentenceEditorHandle>(null)
  const errorId = useId()
  // Read in an initializer, so later writes to the draft don't come back into the editor while one
  // is typing.
  const [pieces, setPieces] = useState(() => draft.readDraft().pieces)
  const text = toRoomText(pieces)
  // The name is worked out from the pieces on each render, so it can still be on its way when the
  // project is started.
  const { suggested, preview } = useSuggestedName(text, wordsOf(pieces))
  const shown = shownNameOf(suggested, text)
  const { state, start } = useStartProject(draft, onCreated)
  const isStarting = state === "starting"
  // Besides "starting" and "ready", the state is itself the key of a message. It is set to null
  // during a new attempt, so the old message goes away.
  const problem = isStarting || state === "ready" ? null : state
  // Whoever comes here wants to write.
  useEffect(() => {
    // Runs once after mounting. If an overlay or another field is in use, the focus stays there,
    // so nobody loses it in the middle of something.
    if (!isOverlayInUse() && !isFieldInUse()) editor.current?.focus()
  }, [])
  const startNow = async (): Promise<void> => {
    // A name that is still being made isn't waited for. Both that case and a missing name are sent
    // as undefined, so the start never carries a half-made name.
    const name = shown.isNaming ? undefined : (shown.name ?? undefined)
    // Text and members come from the same pieces of this render, so the two agree even though
    // `start` takes time.
    const isDone = await start({ text, name, memberIds: memberIdsOf(pieces) })
    // The editor was read-only during the attempt; after a failure the caret goes back to the
    // sentence so it can be changed. On success the focus is left alone.
    if (!isDone) editor.current?.focus()
  }
  return (
    <div className="mx-auto grid w-full max-w-156 gap-4">
      <section className="grid gap-3 rounded-card-md bg-card p-4 ring-1 ring-darker focus-within:ring-focus">
        <SentenceEditor
          ref={editor}
          pieces={pieces}
          isReadOnly={isStarting}
          errorId={problem ? errorId : undefined}
          onChange={(changed) => {
            // The state redraws the editor and the draft keeps the sentence for later. The draft's
            // other fields are spread in first, or this write would drop them.
            setPieces(changed)
            draft.writeDraft({ ...draft.readDraft(), pieces: changed })
          }}
          onDone={() => void startNow()}
        />
        {problem && (
          <p id={errorId} role="alert" className="text-ui-sm text-danger">
            {t(problem, { count: text.length, max: MAX_ROOM_POST_LENGTH })}
          </p>
        )}
        <div className="flex flex-wrap items-center gap-2">
          <SivoButton
            variant="ghost"
            isDisabled={isStarting}
            // The caret stays where it is.
            onPointerDown={(event) => event.preventDefault()}
            onClick={() => editor.current?.startMention()}
            className="-ms-2"
          >
            <span aria-hidden>@</span>
            {t("mention")}
          </SivoButton>
          <SivoButton
            isLoading={isStarting}
            isDisabled={text === ""}
            onClick={() => void startNow()}
            className="ms-auto"
          >
            {t("start")}
            <EnterKey />
          </SivoButton>
        </div>
      </section>
      <LeadCard shown={shown} preview={preview} text={text} />
    </div>
  )
}
