/*
 * Draws one message of the user in the transcript of a session, with its files, its text, its
 * annotations and the actions below. The content chunks are reduced to parts, which become editor
 * chunks for a read-only view, while files and annotations are read from the chunks themselves.
 * The delivery status decides what stands below: a failed message gives its reason and the ways
 * out of it, any other a bar of actions that is hidden until the message has arrived. Apart from
 * copying, the actions come from the thread's host, and one that the host lacks has no button.
 */
import { memo, useMemo } from "react"
import { getErrorHttpStatus, isRetryableError } from "#shared/helpers/retry/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { cn, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  AnnotationList,
  CHIP_KINDS,
  contentChunkExtendedToEditorContent,
  PluginMentionsProvider,
  ReadOnlyEditorContent
} from "../../../talk/composer/index.ts"
import { MultiFilesPreview } from "../../../talk/files/index.ts"
import { SentAt, UserMessageExpandableContent } from "../../../talk/message-parts/index.ts"
import {
  MessageColumn,
  MessageInteractionContainer,
  MessageInteractionSection,
  MessageStatus
} from "../../../talk/messages/index.ts"
import { getMissingProviderCredentials } from "../../failures/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import type { UserMessageItem } from "../../session/index.ts"
import {
  getUserMessageContentParts,
  isMessageFileChunk,
  type UserContentPart,
  useSessionThreadHost
} from "../../session/index.ts"
import { useOpenAttachment } from "../links/openAttachment.ts"
import { CopyTextButton } from "./CopyTextButton.tsx"
import { MessageRewindButton } from "./MessageRewindButton.tsx"
import { TriggerSourceLine, useLoopSource } from "./MessageTriggerSource.tsx"
import { SummarizeMenu } from "./SummarizeMenu.tsx"
import { useMentionedPlugins } from "./useMentionedPlugins.ts"
import { useMessageFiles } from "./useMessageFiles.ts"

/** What the user has asked, or a loop in the user's place. */
export const UserItem = memo(function UserItem({ item }: { readonly item: UserMessageItem }) {
  const t = useTranslations("Code.session.thread")
  const { message, text, createdAt, deliveryStatus, origin } = item
  const host = useSessionThreadHost()
  const { rewind, resend, change, discard, summarize, summarizedEntryId } = host
  // Called for every message, since a hook can't depend on a condition; the source is drawn only
  // if the origin is a loop.
  const loopSource = useLoopSource(text)
  // The parts stay the same array while the message is the same object, and the editor content
  // below is rebuilt only with them. A changed message has to come as a new object, or its old
  // parts would stay.
  const parts = useMemo(
    () => getUserMessageContentParts(message.contentChunks, message.connectorPreviews),
    [message]
  )
  const mentions = useMentionedPlugins({ parts, projectId: host.projectId })
  const written = useMemo(
    () => contentChunkExtendedToEditorContent(parts.map(toEditorChunk)),
    [parts]
  )
  // Comments and files can go alone.
  const saysSomething = parts.some((part) => part.type !== "text" || part.text.trim() !== "")
  // The id is the place among all chunks, not among the annotations: with a text between them, two
  // annotations get "0" and "2". One without a target has no selected words and gets an empty
  // string in their place.
  const annotations = useMemo(
    () =>
      message.contentChunks.flatMap((chunk, place) =>
        chunk.type === "annotation"
          ? {
              id: `${place}`,
              instruction: chunk.comment,
              selectedText: chunk.target?.anchor.selectedText ?? "",
              ...(chunk.label !== undefined && { label: chunk.label })
            }
          : []
      ),
    [message]
  )
  // A message without a status counts as arrived, just like a sent one. For "pending" the bar is
  // there but hidden, and for "error" it isn't drawn at all.
  const hasArrived = deliveryStatus === undefined || deliveryStatus === "sent"
  return (
    <MessageColumn
      isQuestion
      hasBar
      aria-label={t("from_user")}
      data-message-id={item.id}
      aria-busy={deliveryStatus === "pending"}
    >
      {createdAt !== undefined && <SentAt date={new Date(createdAt)} />}
      {origin?.kind === "loop" && <TriggerSourceLine source={loopSource} />}
      {message.contentChunks.some(isMessageFileChunk) && <MessageFiles message={message} />}
      {(saysSomething || annotations.length > 0) && (
        <div className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
          {saysSomething && (
            <UserMessageExpandableContent>
              <PluginMentionsProvider mentions={mentions}>
                <ReadOnlyEditorContent
                  isPlainText
                  content={written}
                  className="[&_code]:bg-card [&_pre]:bg-card [&>:first-child]:mt-0 [&>:last-child]:mb-0"
                />
              </PluginMentionsProvider>
            </UserMessageExpandableContent>
          )}
          <AnnotationList items={annotations} className={cn(saysSomething && "mt-2")} />
        </div>
      )}
      {deliveryStatus === "error" ? (
        <div className="pt-2 text-ui-sm">
          <p role="alert" className="wrap-anywhere text-danger">
            {t("not_sent")} <WhyNotSent error={message.error} />
          </p>
          <div className="-ms-2.75 flex gap-1">
            {isTooLarge(message.error)
              ? change && (
                  <SivoButton variant="ghost" onClick={() => change(item)}>
                    {t("change")}
                  </SivoButton>
                )
              : resend && (
                  <SivoButton variant="ghost" onClick={() => resend(item)}>
                    {t("send_again")}
                  </SivoButton>
                )}
            {discard && (
              <SivoButton variant="ghost-muted" onClick={() => discard(item)}>
                {t("discard")}
              </SivoButton>
            )}
          </div>
        </div>
      ) : (
        <MessageInteractionContainer isLastMessage={false} hide={!hasArrived}>
          <MessageInteractionSection className="-ms-1.5 gap-0.5">
            {rewind && <MessageRewindButton onRewind={() => rewind(item)} />}
            {text && <CopyTextButton text={text} />}
            {summarize && <SummarizeMenu onSelect={(scope) => summarize(item, scope)} />}
          </MessageInteractionSection>
        </MessageInteractionContainer>
      )}
      {summarizedEntryId === item.id && <MessageStatus>{t("summarize.running")}</MessageStatus>}
    </MessageColumn>
  )
})

/**
 * HTTP 413 says that the request was larger than the server accepts. The same message would be
 * refused again, so its author is offered a change instead of sending it again.
 */
const isTooLarge = (error: unknown): boolean => getErrorHttpStatus(error) === 413

/** What its author can do something about, or has to wait for. */
function WhyNotSent({ error }: { readonly error: unknown }) {
  const t = useTranslations("Code.session")
  // The order matters: the first reason that fits is the one told. A 429 gets its own words here,
  // before the general question whether the error can be retried.
  const missing = getMissingProviderCredentials(error)
  if (missing) return t("provider_credentials_missing_error", { ...missing })
  if (isTooLarge(error)) return t("thread.not_sent_reasons.too_large")
  const status = getErrorHttpStatus(error)
  if (status === 429) return t("thread.not_sent_reasons.too_many")
  // Without an error, or with one that a retry wouldn't help, this is false, which React draws as
  // nothing. The message then says only that it wasn't sent.
  const isAway = error !== undefined && isRetryableError(error)
  return isAway && t("thread.not_sent_reasons.no_answer")
}

/** Most messages have none, and ask for nothing. */
function MessageFiles({ message }: { readonly message: SessionMessage }) {
  // These hooks have a component of their own because UserItem can't call a hook on a condition,
  // but can leave out a component. Where nothing can open files there is no opener, and the answer
  // is false, as for a file that couldn't be opened.
  const openAttachment = useOpenAttachment()
  return (
    <MultiFilesPreview
      files={useMessageFiles(message)}
      onOpen={async (file) => (await openAttachment?.(file)) ?? false}
      layout="grid"
      className="-mx-hang mb-2"
    />
  )
}

/** As the composer shows it. */
function toEditorChunk(part: UserContentPart): ContentChunk {
  switch (part.type) {
    case "skill": {
      const { skillId, preview } = part
      // A skill whose preview is missing is still shown, under its id.
      const label = preview?.name ?? skillId
      return { type: "inline_tag", subType: CHIP_KINDS.skill, value: skillId, label, skillId }
    }
    case "plugin": {
      // The name goes along beside the label, because the map from useMentionedPlugins has names
      // as its keys, not the labels people see.
      const { name, displayName: label } = part
      const subType = CHIP_KINDS.plugin
      return { type: "inline_tag", subType, value: name, label, pluginName: name }
    }
    case "connector": {
      const { connectorId: value, preview } = part
      // The preview isn't known to have a title, so one is taken only if it is a string. A preview
      // with the title "Notes" gives the label "Notes"; with the title 3, or no preview, the
      // connector's id is the label.
      const title = isRecord(preview) ? preview["title"] : undefined
      const label = typeof title === "string" ? title : value
      return { type: "inline_tag", subType: CHIP_KINDS.tool, value, label }
    }
    default:
      // The remaining parts already have the shape of a chunk and go on unchanged.
      return part
  }
}
