/*
 * Sets up the editor for messages to a bot and carries a message from the input to the thread.
 * Attached files are written to the account's kept store under a local id, and the input's record
 * refers to them by that id. On submit the text and notes are read out of the record, the bytes
 * are taken from the store, and both go to `thread.send`. The store gives the bytes up only after
 * a key has come back, so a message that didn't go can be tried again with its files.
 */
import { useCallback, useImperativeHandle, useMemo, useRef, useState, type Ref } from "react"
import {
  MAX_USER_MESSAGE_FILE_BYTES,
  MAX_USER_MESSAGE_LENGTH
} from "#shared/records/bots/userMessages.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useIsLoaded } from "../../../service/kept/index.ts"
import { useComposerFiles, useFileDrops } from "../../../talk/attachments/index.ts"
import {
  ChatInput,
  ChatInputEditorExtensionsContext,
  FileContentContext,
  getComposerFeatureSettings,
  useChatDraft,
  useChatInput,
  type ChatInputFile,
  type ChatInputRecord
} from "../../../talk/composer/index.ts"
import { useExpectTurn } from "../../faces/index.ts"
import { botChips } from "../chips/ComposerChip.tsx"
import { messageOfSent, wordsOfMessage } from "../chips/composerContent.ts"
import { chipTextOf } from "../chips/messageText.ts"
import { MessageRefusedError, type OpenThread } from "../useThread.ts"
import { ComposerChips, type ComposerTextTarget } from "./ComposerChips.tsx"
import { DocumentMenu } from "./DocumentMenu.tsx"
import {
  bringFileBack,
  contentOf,
  forgetFiles,
  keepFile,
  keptFiles,
  takeFile
} from "./keptFiles.ts"
import type { ThreadComposerTarget } from "./ThreadWriting.ts"

const settings = getComposerFeatureSettings({
  canUseConnectors: false,
  canUseConnectorReferences: false,
  canUseSkills: false,
  canUseFileUpload: true
})

export interface MessageComposerProps {
  readonly ref: Ref<ThreadComposerTarget>
  readonly botId: string
  /** Null: the bot's own thread. What was typed stays there when the bot has begun anew. */
  readonly threadId: string | null
  readonly botName: string
  readonly hasAutoFocus: boolean
  readonly thread: Pick<OpenThread, "stream" | "send">
}

/** Where one writes to a bot, with passages, documents and files. It takes a message also without a connection. */
export function MessageComposer({
  ref,
  botId,
  threadId,
  botName,
  hasAutoFocus,
  thread
}: MessageComposerProps) {
  const t = useTranslations("Bots.thread.composer")
  const tooLarge = useTranslations("Bots.thread.outbox")("files_too_large")
  const format = useFormatter()
  const { session: account } = useAuthenticatedSession()
  const input = useChatInput()
  const chips = useRef<ComposerTextTarget>(null)
  // `keepFile(account)` makes a new function on each call; the memo keeps one uploader for as long
  // as the account stays the same.
  const upload = useMemo(() => keepFile(account), [account])
  const files = useComposerFiles(input, {
    productType: "bots",
    maxFileSizeBytes: MAX_USER_MESSAGE_FILE_BYTES,
    upload
  })
  useFileDrops(files.onFiles)
  const owner = useMemo(() => ({ botId, threadId }), [botId, threadId])
  // A null thread gets an id of its own: bot "b1" gives "bot b1 null". Further down, the key of
  // `ChatInput` changes once a draft is there, which mounts the input anew with that draft.
  const draft = useChatDraft({ chatId: `bot ${botId} ${threadId}`, owner })
  // Files that an earlier page has left show themselves as soon as they are there.
  const hasFiles = useIsLoaded(keptFiles(account))
  // Until the store has loaded, this gives null for each file. Loading changes `hasFiles` and so
  // the callback itself, which makes the readers of the context ask again.
  const readContent = useCallback(
    (file: ChatInputFile) => (hasFiles ? contentOf(account, file) : null),
    [account, hasFiles]
  )
  // The refs are read when a method is called, not when the handle is built, so only a change of
  // account needs a new handle. `quote` answers false while the chips aren't mounted, which tells
  // the caller that nobody has taken the passage.
  useImperativeHandle(
    ref,
    () => ({
      quote: (source, note) => chips.current?.quote(source, note) ?? false,
      insert: (text) => chips.current?.insert(text),
      focus: () => input.current?.focus(),
      restore({ text, notes, content }) {
        // Each file that comes back is stored under a new id, apart from the one forgotten when it
        // was sent. A file without data yields null, and `flatMap` over an empty list drops it,
        // while the text and the other files are still restored.
        input.current?.putBefore({
          message: messageOfSent(text, notes),
          files: content.flatMap((file) => bringFileBack(account, file) ?? [])
        })
        input.current?.focus("end")
      }
    }),
    [account, input]
  )

  const expectTurn = useExpectTurn(botId)
  const [isTooLarge, setIsTooLarge] = useState(false)
  // Resolves to true only when `send` has given a key. Each other way out is false or a throw, and
  // none of them forgets the files.
  const submit = async (record: ChatInputRecord): Promise<boolean> => {
    setIsTooLarge(false)
    const { text, notes } = chipTextOf(wordsOfMessage(record.message, { richText: false }))
    // The length is measured before trimming, so spaces around the text count toward the limit.
    if (text.length > MAX_USER_MESSAGE_LENGTH) {
      toast.error(t("too_long", { max: format.number(MAX_USER_MESSAGE_LENGTH) }))
      return false
    }
    // `takeFile` reads the store synchronously. Without this wait, a quick submit after a page
    // load would find no bytes and report files as gone that are merely not loaded yet.
    if (!hasFiles) await keptFiles(account).whenLoaded()
    const taken = record.files.map((file) => takeFile(account, file))
    const content = taken.filter((file) => file !== null)
    // One missing file holds back the whole message: with three attached and one gone, `content`
    // has 2 entries and `taken` 3, so nothing is sent.
    if (content.length < taken.length) {
      toast.error(t("file_gone"))
      return false
    }
    try {
      const key = await thread.send(text.trim(), content, notes)
      // The files are forgotten only now, since a null key leaves the message with its composer,
      // and its bytes must still be there.
      if (key !== null) {
        expectTurn()
        forgetFiles(account, record.files)
      }
      return key !== null
    } catch (error) {
      // Only a refusal turns into the notice about size. Other errors go on to the caller with the
      // notice still off.
      if (!(error instanceof MessageRefusedError)) throw error
      setIsTooLarge(true)
      return false
    }
  }
  return (
    <ChatInputEditorExtensionsContext value={botChips}>
      <FileContentContext value={readContent}>
        <ChatInput
          {...files}
          ref={input}
          key={draft ? `${botId} ${threadId}` : ""}
          hasAutoFocus={hasAutoFocus}
          // The thread shows each letter as it was typed.
          isPlainText
          draft={draft}
          settings={settings}
          placeholder={t("placeholder", { bot: botName })}
          notifications={[
            { id: "too large", type: "blocker", active: isTooLarge, element: tooLarge }
          ]}
          onFileRemoved={(file) => {
            // The input's own bookkeeping comes first, then the stored bytes go. Removing a file
            // also lifts the notice, as the message may fit now; the next submit finds out.
            files.onFileRemoved(file)
            forgetFiles(account, [file])
            setIsTooLarge(false)
          }}
          onSubmit={submit}
        >
          <ComposerChips ref={chips} botName={botName} />
          <DocumentMenu stream={thread.stream} />
        </ChatInput>
      </FileContentContext>
    </ChatInputEditorExtensionsContext>
  )
}
