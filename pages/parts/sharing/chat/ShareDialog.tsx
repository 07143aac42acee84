/*
 * Lets somebody publish a chat and copy its link with one click, and stop sharing it again.
 * Whether the link is shown follows from the `share` prop, not from local state: the callbacks
 * change the share outside, and the new prop brings the link in or takes it away. Local state
 * holds only what passes: the running action, the last problem and the "copied" sign. A ref keeps
 * the promise of a publication, so that repeated clicks share it until it fails or sharing stops.
 */
import { useRef, useState } from "react"
import type {
  ChatShare,
  ChatShareSwitch,
  NewChatShare,
  SharedCopy
} from "#shared/service/chatShare.ts"
import {
  IconCheck,
  IconLink,
  SivoButton,
  SivoDialogDescription,
  SivoDialogTitle,
  toast,
  useCopied,
  useIsShown
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useClientEnv } from "../../../service/account/index.ts"
import type { ShareLink } from "../copyShareLink.ts"
import { ShareButton } from "../networks/ShareButton.tsx"
import { ShareLinkCard } from "../ShareLinkCard.tsx"
import { ShareNote } from "../ShareNote.tsx"
import { ShareDialogPreviewLogo } from "./ShareDialogPreviewLogo.tsx"
import { toShareLink } from "./toShareLink.ts"

export interface ShareDialogProps {
  readonly chatId: string
  readonly projectId: string | null
  readonly title: string
  readonly share: ChatShare
  /** Others cannot read the copy, though its owner wants to give them the link. */
  readonly needsVisibilityResync: boolean
  readonly createShare: (request: NewChatShare) => Promise<SharedCopy>
  readonly toggleShare: (request: ChatShareSwitch) => Promise<SharedCopy>
  /** Answers whether the link was copied. */
  readonly onCopyLink: (link: ShareLink) => Promise<boolean>
}

/**
 * Each is also the key of its text in the translations.
 */
type Problem = "copy_failed" | "share_failed" | "stop_failed"

/** What stands in the dialog that publishes a chat under a link. */
export function ShareDialog({
  chatId,
  projectId,
  title,
  share,
  needsVisibilityResync,
  createShare,
  toggleShare,
  onCopyLink
}: ShareDialogProps) {
  const t = useTranslations("Chat.share_dialog")
  const serviceUrl = useClientEnv("WENDLE_URL")
  const [isCopied, setCopied] = useCopied()
  const [busy, setBusy] = useState<"copying" | "stopping" | null>(null)
  const [problem, setProblem] = useState<Problem | null>(null)
  const isShown = useIsShown()
  // The service is asked once, however often somebody clicks before the page has heard of it.
  const published = useRef<Promise<string> | null>(null)
  const link = share.exists ? toShareLink(share.copy.id, serviceUrl) : null
  // A copy that exists but can't be read by others counts as not public, so its link stays hidden.
  const isPublic = link !== null && !needsVisibilityResync

  /** Also whoever has closed the dialog must know who can read the chat. */
  const tell = (problem: Problem): void => {
    // Read when the action has ended, not when it began, because the dialog may have closed in
    // between.
    if (isShown.current) setProblem(problem)
    else toast.error(t(problem))
  }
  const publish = async (): Promise<string> => {
    const { id } = share.exists
      ? await toggleShare({ copyId: share.copy.id, chatId, enabled: true })
      : await createShare({ chatId, ...(projectId !== null && { projectId }) })
    // Built from the answer, since `share` is still the one from the click and may have no copy.
    return toShareLink(id, serviceUrl)
  }
  // Counts on `onCopyLink` answering false rather than rejecting: a rejection isn't caught here,
  // and the button would go on loading.
  const copy = async (): Promise<void> => {
    setProblem(null)
    setBusy("copying")
    // Two clicks before the service answers give one request, and both wait for the same promise.
    // A link that is public already is passed as a plain string, with no request.
    const copying = isPublic ? link : (published.current ??= publish())
    // At once: a page may write on the clipboard only during the click.
    const hasCopied = await onCopyLink(copying)
    setBusy(null)
    setCopied(hasCopied)
    if (hasCopied) return
    // A false answer doesn't tell what failed, so the link is awaited once more. If it is there,
    // the chat is shared and only the clipboard failed; if it rejects, nothing was published.
    try {
      await copying
      tell("copy_failed")
    } catch {
      // A kept rejection would be handed to every later click, and trying again would never reach
      // the service.
      published.current = null
      tell("share_failed")
    }
  }
  const stop = async (copyId: string): Promise<void> => {
    setProblem(null)
    setBusy("stopping")
    try {
      await toggleShare({ copyId, chatId, enabled: false })
      // The old promise still resolves to the link. Without forgetting it, the next click would
      // copy that link without switching the copy on again.
      published.current = null
      // The link that was copied no longer leads to a public copy.
      setCopied(false)
    } catch {
      tell("stop_failed")
    }
    setBusy(null)
  }
  return (
    <>
      <SivoDialogTitle>{t("title")}</SivoDialogTitle>
      <SivoDialogDescription>{t("description")}</SivoDialogDescription>
      <ShareLinkCard
        title={title}
        link={isPublic ? link : null}
        linkLabel={t("link")}
        logo={<ShareDialogPreviewLogo />}
      />
      {problem && (
        <p role="alert" className="text-danger">
          {t(problem)}
        </p>
      )}
      <ShareNote isOpen={isPublic}>{t("footer")}</ShareNote>
      <div className="flex flex-wrap items-center gap-2">
        {isPublic && (
          <>
            <ShareButton network="email" link={link} title={title} />
            <ShareButton network="linkedin" link={link} title={title} />
            <ShareButton network="twitter" link={link} title={title} />
          </>
        )}
        <div className="ms-auto flex gap-2">
          {isPublic && share.exists && (
            <SivoButton
              variant="secondary"
              isLoading={busy === "stopping"}
              onClick={() => void stop(share.copy.id)}
            >
              {t("stop")}
            </SivoButton>
          )}
          <SivoButton
            // It comes when the dialog is open already, and its close button has the focus.
            autoFocus
            icon={isCopied ? IconCheck : IconLink}
            isLoading={busy === "copying"}
            onClick={() => void copy()}
          >
            {t(isCopied ? "copied" : "copy_link")}
          </SivoButton>
        </div>
      </div>
    </>
  )
}
