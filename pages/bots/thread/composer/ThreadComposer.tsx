import { useMemo } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useComposerFiles, useFileDrops } from "../../../talk/attachments/index.ts"
import {
  ChatInput,
  getComposerFeatureSettings,
  typedEditorContent,
  useChatDraft,
  useChatInput,
  type ChatInputRecord
} from "../../../talk/composer/index.ts"
import { MessageRefusedError, type OpenThread } from "../useThread.ts"
import { forgetFiles, keepFile, takeFile } from "./keptFiles.ts"

const settings = getComposerFeatureSettings({
  canUseConnectors: false,
  canUseConnectorReferences: false,
  canUseSkills: false,
  canUseFileUpload: true
})

export interface ThreadComposerProps {
  readonly botId: string
  readonly threadId: string
  readonly botName: string
  readonly send: OpenThread["send"]
}

/** Where one writes to a bot. It takes a message also without a connection. */
export function ThreadComposer({ botId, threadId, botName, send }: ThreadComposerProps) {
  const t = useTranslations("Bots.thread.composer")
  const { session: account } = useAuthenticatedSession()
  const input = useChatInput()
  const upload = useMemo(() => keepFile(account), [account])
  const files = useComposerFiles(input, { productType: "bots", upload })
  useFileDrops(files.onFiles)
  const owner = useMemo(() => ({ botId, threadId }), [botId, threadId])
  const draft = useChatDraft({ chatId: `bot ${botId} ${threadId}`, owner })

  const submit = async (record: ChatInputRecord): Promise<boolean> => {
    const taken = record.files.map((file) => takeFile(account, file))
    if (taken.includes(null)) {
      toast.error(t("file_gone"))
      return false
    }
    try {
      const content = taken.filter((file) => file !== null)
      const key = await send(textOf(record), content)
      if (key !== null) forgetFiles(account, record.files)
      return key !== null
    } catch (error) {
      if (error instanceof MessageRefusedError) return false
      throw error
    }
  }
  return (
    <ChatInput
      {...files}
      ref={input}
      key={draft ? `${botId} ${threadId}` : ""}
      hasAutoFocus
      draft={draft}
      settings={settings}
      placeholder={t("placeholder", { bot: botName })}
      onSubmit={submit}
    />
  )
}

/** With the lines that its author saw. */
const textOf = ({ message }: Pick<ChatInputRecord, "message">): string =>
  typedEditorContent(message)
    .map((run) => (run.type === "text" ? run.content : ""))
    .join("")
    .trim()
