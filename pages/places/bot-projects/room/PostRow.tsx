/*
 * Draws one post from top to bottom: header, text, words for bots, files, apps, and then what its
 * delivery allows. A sent post gets reactions, the line to its thread and a toolbar, while any
 * other gets a note in their place. Names come from the room host, so the row's label, its header
 * and the copied text agree on them. The toolbar keeps its own state for the open emoji picker and
 * for a copy just made.
 */
import { memo, useRef, useState, type ReactNode } from "react"
import {
  cn,
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  IconFaceSmile,
  IconMsg,
  SivoBadge,
  SivoButton,
  SivoButtonTooltip,
  SivoEmojiPicker,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger,
  useCopied
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import {
  answerWordsOf,
  useReact,
  type RoomActor,
  type RoomPost
} from "../../../bots/projects/index.ts"
import { MessageColumn } from "../../../talk/messages/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { ActorFace } from "../people/ActorFace.tsx"
import { KivetName } from "../people/KivetName.tsx"
import { LeadTag } from "../people/LeadTag.tsx"
import { moveInToolbar } from "./moveInToolbar.ts"
import { PostedApps } from "./PostedApps.tsx"
import { PostFiles } from "./PostFiles.tsx"
import { Reactions } from "./Reactions.tsx"
import { RoomText } from "./RoomText.tsx"
import { ThreadLine } from "./ThreadLine.tsx"
import { UnsentNote } from "./UnsentNote.tsx"
import "./postGlow.css"

/**
 * PostRow is memoized and compares these by identity, so a callback made anew draws the row again
 * even if the post is the same.
 */
export interface PostRowProps {
  readonly post: RoomPost
  readonly isContinued: boolean
  /** Somebody was led here. Another number glows again. */
  readonly glow?: number | null
  /** Left out within a thread. */
  readonly onReply?: (() => void) | undefined
  /** Leads to where one writes. */
  readonly onWrite: () => void
}

/** One post of a room, with everything that belongs to it. */
export const PostRow = memo(function PostRow({
  post,
  isContinued,
  glow = null,
  onReply,
  onWrite
}: PostRowProps) {
  const t = useTranslations("Bots.room")
  const format = useFormatter()
  const { resolve } = useRoomHost()
  const author = resolve(post.author)
  // Used in the label as well as the header. A continued row has no header, so there the label
  // alone tells author and time.
  const time = format.dateTime(new Date(post.createdAt), { timeStyle: "short" })
  // Any other state counts as not sent: the text fades, and the toolbar stays away until the post
  // has gone through.
  const isSent = post.delivery === "sent"
  // While glowing, the row is isolated, which keeps the glow's negative z-index within it: behind
  // the text, yet in front of the room's background. The glow is keyed by its number, so being led
  // here again mounts a new one and the fading starts over.
  return (
    <MessageColumn
      isQuestion={false}
      hasBar
      aria-label={t("post", { name: author.name, time })}
      data-message-id={post.id}
      className={cn("relative", glow !== null && "isolate", isContinued ? "pb-1" : "pt-3 pb-1")}
    >
      {glow !== null && <PostGlow key={glow} />}
      {!isContinued && <PostHeader author={author} post={post} time={time} />}
      <div className={cn("relative", !isSent && "opacity-70")}>
        <RoomText
          text={post.text}
          title={post.title}
          isByBot={post.author.kind === "lead" || post.author.kind === "kivet"}
        />
      </div>
      {post.forAgents !== null && <ForBots text={post.forAgents} />}
      <PostFiles post={post} />
      <PostedApps post={post} />
      {isSent ? (
        <>
          <Reactions post={post} />
          {onReply && post.thread && <ThreadLine thread={post.thread} onOpen={onReply} />}
          <PostToolbar post={post} isContinued={isContinued} onReply={onReply} />
        </>
      ) : (
        <UnsentNote postId={post.id} onDecided={onWrite} />
      )}
    </MessageColumn>
  )
})

interface PostHeaderProps {
  readonly author: RoomActor
  readonly post: RoomPost
  readonly time: string
}

function PostHeader({ author, post, time }: PostHeaderProps) {
  const t = useTranslations("Bots.room")
  // An owner's name marks a bot that belongs to somebody and is shown beside its own name. Null
  // means the plain name is enough.
  const { name, ownerShortName, isLead } = author
  // The face hangs in the margin, outside the text column, so names line up with the words below
  // them. The bdi around a name keeps one written right to left from reordering what follows it.
  return (
    <header className="relative mb-0.5 flex min-w-0 items-center gap-1.5 text-ui-sm">
      <span className="absolute -start-hang grid h-full w-5 place-items-center">
        <ActorFace actor={author} size={20} />
      </span>
      <span className="min-w-0 truncate font-medium">
        {ownerShortName !== null ? (
          <KivetName name={name} owner={ownerShortName} />
        ) : (
          <bdi>{name}</bdi>
        )}
      </span>
      {isLead && <LeadTag name={name} />}
      {post.origin && <SivoBadge>{t("from", { place: post.origin.name })}</SivoBadge>}
      <time dateTime={post.createdAt} className="shrink-0 text-ui-xs text-subtle">
        {time}
      </time>
    </header>
  )
}

/** What somebody wrote for the bots alone. People can read it, too. */
function ForBots({ text }: { readonly text: string }) {
  const t = useTranslations("Bots.room")
  // Folded at first, and each post has its own state. The text is drawn only while it is open.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div className="mt-1 text-ui-sm text-muted">
      <SivoButton
        variant="ghost"
        size="sm"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
        className="-ms-2.75"
      >
        {t("for_bots")}
      </SivoButton>
      {isOpen && <RoomText text={text} title={null} isByBot={false} />}
    </div>
  )
}

/** Fades by itself: it shows where a link has led. */
const PostGlow = () => (
  <span
    aria-hidden
    className="post-glow pointer-events-none absolute -inset-x-hang -inset-y-1 -z-1 rounded-card-md bg-marker"
  />
)

/**
 * The bar stays in the tree and is merely transparent, so the Tab key can still reach its buttons;
 * focus within the post then makes it visible. If it were left out until hovered, the keyboard
 * would have no way in.
 */
function PostToolbar({
  post,
  isContinued,
  onReply
}: Pick<PostRowProps, "post" | "isContinued" | "onReply">) {
  const t = useTranslations("Bots.room")
  const { resolve } = useRoomHost()
  const react = useReact()
  const toolbar = useRef<HTMLDivElement>(null)
  // Held here because the bar must stay visible while the picker is open, even when the pointer
  // has left the post for it.
  const [isPicking, setIsPicking] = useState(false)
  const [isCopied, setCopied] = useCopied()
  return (
    <div
      ref={toolbar}
      role="toolbar"
      aria-label={t("actions")}
      onKeyDown={moveInToolbar}
      className={cn(
        "absolute end-0 flex rounded-card-md bg-overlay p-0.5 opacity-0 shadow-control ring-1 ring-darker",
        "group-focus-within/message:opacity-100 group-hover/message:opacity-100",
        // What stands out of a post isn't painted.
        isContinued ? "top-px" : "-top-2.5",
        isPicking && "opacity-100"
      )}
    >
      <SivoPopover open={isPicking} onOpenChange={setIsPicking}>
        <SivoPopoverTrigger asChild>
          <BarButton label={t("react")} icon={IconFaceSmile} />
        </SivoPopoverTrigger>
        <SivoPopoverContent side="top" align="end" className="w-88 p-0">
          <SivoEmojiPicker
            onEmojiSelect={({ emoji }) => {
              // Closes before the reaction is sent, so the picker doesn't wait for an answer.
              setIsPicking(false)
              void react(post, emoji)
            }}
          />
        </SivoPopoverContent>
      </SivoPopover>
      {onReply && <BarButton label={t("reply")} icon={IconMsg} onClick={onReply} />}
      <BarButton
        label={t("copy")}
        icon={isCopied ? IconCheck : IconCopy}
        onClick={async () => {
          // References in the text are swapped for names, so what is pasted elsewhere reads as it
          // does in the room.
          const words = answerWordsOf(post.text, (ref) => resolve(ref).name)
          // Waits for the outcome and passes it on, so the check mark follows the result of
          // copying and not the press itself.
          setCopied(await copyTextToClipboard(words))
        }}
      />
    </div>
  )
}

/**
 * Everything besides the label is passed on to the button. The popover trigger needs this: with
 * asChild it hands its own handlers and state to the BarButton inside it.
 */
type BarButtonProps = Pick<Parameters<typeof SivoButton>[0], "icon" | "onClick"> & {
  readonly label: string
  readonly children?: ReactNode
}

/** A small button that says what it does when somebody points at it. */
const BarButton = ({ label, ...props }: BarButtonProps) => (
  <SivoButton variant="ghost" size="sm" mode="icon-only" aria-label={label} {...props}>
    <SivoButtonTooltip side="top">{label}</SivoButtonTooltip>
  </SivoButton>
)
