/*
 * Turns the app blocks of a post into buttons that open the project panel, which is told the post
 * and the call the app came from.
 */
import { IconApplications, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { RoomPost } from "../../../bots/projects/index.ts"
import { readPostedApp } from "../tabs/app/postedApp.ts"
import { useOpenProjectPanel } from "../tabs/useOpenProjectPanel.ts"

/** Apps that a bot has posted. They open beside the room. */
export function PostedApps({ post }: { readonly post: RoomPost }) {
  const t = useTranslations("Bots.room")
  const open = useOpenProjectPanel()
  return post.apps.flatMap((block) => {
    // A block that can't be read yields an empty list, which flatMap drops, so the post's other
    // apps still get their buttons.
    const app = readPostedApp(block)
    if (!app) return []
    const { callId, title } = app
    // An empty title falls back to a general word, so the button doesn't stand there blank.
    return (
      <SivoButton
        key={callId}
        variant="secondary"
        icon={IconApplications}
        onClick={() => open({ kind: "app", messageId: post.id, callId })}
        className="mt-2"
      >
        {title || t("app")}
      </SivoButton>
    )
  })
}
