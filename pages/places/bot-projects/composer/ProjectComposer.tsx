/*
 * The composer of a room, built on the general chat input. A post passes `submit`, which turns the
 * message into room text, checks its length, and stops once if it calls people who can't read the
 * room. The author's answer to that question is noted in a ref and the input is submitted a second
 * time, which then goes through to the outbox. A copy of the text in state drives the recipients
 * line and decides whether the question still fits.
 */
import { useEffect, useMemo, useRef, useState, type RefObject } from "react"
import { MAX_ROOM_POST_LENGTH } from "#shared/service/bots/projects.ts"
import {
  IconXmark,
  SivoButton,
  toast,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { listSomeNames, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import {
  outsidersOf,
  peopleByIds,
  recipientsOf,
  useInvitePeople,
  useRoomOutbox,
  type ActorRef
} from "../../../bots/projects/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  ChatInput,
  ChatInputEditorExtensionsContext,
  getComposerFeatureSettings,
  typedEditorContent,
  useChatDraft,
  type ChatInputHandle,
  type ChatInputNotice,
  type ChatInputRecord
} from "../../../talk/composer/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { ActorFace } from "../people/ActorFace.tsx"
import { roomChips } from "./RoomMentionChip.tsx"
import { RoomMentionMenu } from "./RoomMentionMenu.tsx"
import { roomTextOfMessage } from "./roomTextOfMessage.ts"

/**
 * Made once for all rooms, so the input gets the same object on each render.
 */
const settings = getComposerFeatureSettings({
  canUseConnectors: false,
  canUseConnectorReferences: false,
  canUseSkills: false,
  canUseFileUpload: false
})

export interface ProjectComposerProps {
  readonly input: RefObject<ChatInputHandle | null>
  /** The post that is answered. Null: a new one at the top of the room. */
  readonly parentId: string | null
  /** Reads what mentions nobody. */
  readonly defaultTo: ActorRef | null
  readonly hasAutoFocus?: boolean
  readonly placeholder: string
  /** Its author wants to see it. */
  readonly onPosted: () => void
}

/** Where one writes to a room. It takes a post also without a connection. */
export function ProjectComposer({
  input,
  parentId,
  defaultTo,
  hasAutoFocus = false,
  placeholder,
  onPosted
}: ProjectComposerProps) {
  const t = useTranslations("Bots.room.composer")
  const { projectId, project, viewerId } = useRoomHost()
  const { outbox } = useRoomOutbox()
  const { invite, isPending } = useInvitePeople(projectId)
  // Memoized so the draft gets a new owner only when the room or the answered post changes.
  const owner = useMemo(() => ({ projectId, parentId }), [projectId, parentId])
  // The parent is part of the id, so an answer in a thread and a new post in the same room have
  // separate drafts.
  const draft = useChatDraft({ chatId: `room ${projectId} ${parentId ?? ""}`, owner })
  const [text, setText] = useState("")
  useEffect(
    () => input.current?.onContentChange(({ message }) => setText(roomTextOfMessage(message))),
    [input]
  )

  /** Whom the author was asked about. What they have decided holds for these people. */
  const [asked, setAsked] = useState<readonly string[]>([])
  // A ref and not state, because `answer` writes it and submits right after, before a new render
  // could bring the value to `submit`.
  const decided = useRef("")
  const outsiders = project ? outsidersOf(text, project) : []
  // The question holds only for the people it named. Asked about ann and bo, the author who
  // deletes bo from the text sees it disappear.
  const isAsking = asked.length > 0 && asked.join() === outsiders.join()

  // False refuses the post at once. Only an accepted one gives a promise.
  const submit = (record: ChatInputRecord): boolean | Promise<boolean> => {
    // Taken from the submitted record, not from `text`, which may be a render behind.
    const written = roomTextOfMessage(typedEditorContent(record.message))
    if (written === "") return false
    if (written.length > MAX_ROOM_POST_LENGTH) {
      toast.error(t("too_long", { count: written.length, max: MAX_ROOM_POST_LENGTH }))
      return false
    }
    const strangers = project ? outsidersOf(written, project) : []
    // With ann and bo outside, "ann,bo" differs from the empty string, so the author is asked.
    // After the answer both are equal and the post passes. If cy is then added, "ann,bo,cy"
    // differs and the question comes again.
    if (strangers.length > 0 && decided.current !== strangers.join()) {
      // Brings the state up to the submitted text. Otherwise the outsiders computed from it could
      // differ from those asked about, and the question wouldn't show.
      setText(written)
      setAsked(strangers)
      return false
    }
    // The decision is used up by this post; the next one that calls outsiders asks anew.
    decided.current = ""
    setAsked([])
    return (async () => {
      // `onPosted` waits until the outbox has taken the post. If that rejects, it isn't called.
      await outbox.post({ projectId, parentId, text: written, authorId: viewerId, at: Date.now() })
      onPosted()
      return true
    })()
  }

  const answer = useSivoStableCallback(async (choice: "plain" | "invite" | "cancel") => {
    if (choice === "cancel") {
      setAsked([])
      input.current?.focus()
      return
    }
    // A failed invitation ends here: nothing is posted and the question stays.
    if (choice === "invite" && !(await invite(asked))) return
    // Has to come before the submit. After an invitation it also lets the post through when the
    // project at hand doesn't list the new people yet.
    decided.current = asked.join()
    await input.current?.submitWithOverride({})
    input.current?.focus()
  })
  const notifications = useInviteQuestion(isAsking ? asked : noOne, isPending, answer)
  return (
    <ChatInputEditorExtensionsContext value={roomChips}>
      <ChatInput
        ref={input}
        draft={draft}
        hasAutoFocus={hasAutoFocus}
        settings={settings}
        placeholder={placeholder}
        notifications={notifications}
        onSubmit={submit}
        controls={<Recipients text={text} defaultTo={defaultTo} />}
      >
        <RoomMentionMenu />
      </ChatInput>
    </ChatInputEditorExtensionsContext>
  )
}

/**
 * One shared array, so the memoized notices aren't rebuilt on each render while there is nothing
 * to ask.
 */
const noOne: readonly string[] = []

/** Somebody is called who can't read the room yet. */
function useInviteQuestion(
  ids: readonly string[],
  isInviting: boolean,
  answer: (choice: "plain" | "invite" | "cancel") => Promise<void>
): readonly ChatInputNotice[] {
  const t = useTranslations("Bots.room.composer")
  const someone = useTranslations("Bots.room")("someone")
  const locale = useLocale()
  // Names are looked up in the query cache when the ids change, with "someone" as the fallback
  // passed along.
  return useMemo(() => {
    if (ids.length === 0) return []
    const people = peopleByIds(queryClient, ids, someone)
    const names = listSomeNames(
      people.map(({ name }) => name),
      locale,
      (count) => t("more_people", { count })
    )
    // While the invitation runs, its button shows the loading and the plain one is disabled, so
    // the same post can't be sent by both ways.
    const button = (choice: "plain" | "invite", variant: "ghost" | "primary") => (
      <SivoButton
        size="sm"
        variant={variant}
        isLoading={choice === "invite" && isInviting}
        isDisabled={choice === "plain" && isInviting}
        onClick={() => void answer(choice)}
      >
        {t(choice === "plain" ? "send_without_inviting" : "invite_and_send")}
      </SivoButton>
    )
    return [
      {
        id: `invite ${ids.join()}`,
        type: "subtle",
        active: true,
        element: (
          <div className="flex min-w-0 flex-1 flex-wrap items-center gap-1.5">
            <span className="min-w-40 flex-1 wrap-anywhere">
              {t("invite_question", { names, count: people.length })}
            </span>
            {button("plain", "ghost")}
            {button("invite", "primary")}
            <SivoButton
              size="sm"
              variant="ghost"
              mode="icon-only"
              icon={IconXmark}
              aria-label={t("back_to_draft")}
              onClick={() => void answer("cancel")}
            />
          </div>
        )
      }
    ]
  }, [ids, isInviting, answer, t, someone, locale])
}

/** Who is going to do something about it. */
function Recipients({
  text,
  defaultTo
}: {
  readonly text: string
  readonly defaultTo: ActorRef | null
}) {
  const t = useTranslations("Bots.room.composer")
  const locale = useLocale()
  const { resolve, project } = useRoomHost()
  // The default recipient counts only once something is written; with an empty field null is
  // passed in its place.
  const recipients = project ? recipientsOf(text, text === "" ? null : defaultTo, resolve) : null
  if (!recipients) return null
  // Stays undefined when the post goes to everyone, and then no face is drawn. With several
  // recipients the first one's face stands for them all.
  const [first] = recipients.kind === "some" ? recipients.actors : []
  const names =
    recipients.kind === "some"
      ? listSomeNames(
          recipients.actors.map(({ name }) => name),
          locale,
          (count) => t("more_people", { count })
        )
      : null
  return (
    <span className="flex min-w-0 items-center gap-1.5 px-1 text-ui-xs text-subtle">
      {first && <ActorFace actor={first} />}
      <bdi className="truncate">{names === null ? t("to_everyone") : t("to", { names })}</bdi>
    </span>
  )
}
