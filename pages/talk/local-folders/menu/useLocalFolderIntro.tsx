import { useCallback, useMemo } from "react"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { IconXmark, SivoButton } from "../../../base/design-system/index.ts"
import { getLocalSyncedStore, useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChatInput, type ChatInputNotice } from "../../composer/index.ts"

export const localFolderIntroStore = defineLocalSyncedStore<"seen" | null>({
  key: "local-folder-intro",
  scopeKey: () => "app",
  defaultValue: null,
  isValue: (stored) => stored === "seen"
})

/** Tells once that chats can work in folders. It goes above the composer's field. */
export function useLocalFolderIntro(isOffered: boolean): readonly ChatInputNotice[] {
  const { value, isHydrated } = useLocalSyncedStore(localFolderIntroStore)
  const markSeen = useMarkLocalFolderIntroSeen()
  const active = isOffered && isHydrated && value === null
  // The same as long as nothing changes: a composer is not drawn again with each piece of an answer.
  return useMemo(
    () => [
      { id: "local-folder-intro", type: "subtle", active, element: <Intro onDismiss={markSeen} /> }
    ],
    [active, markSeen]
  )
}

export const useMarkLocalFolderIntroSeen = (): (() => void) =>
  useCallback(() => {
    const store = getLocalSyncedStore(localFolderIntroStore)
    // Each write goes to the disk and to all windows.
    if (store.getItem() === null) store.setItem("seen")
  }, [])

function Intro({ onDismiss }: { readonly onDismiss: () => void }) {
  const t = useTranslations("Chat.chat_input.local_folder.intro")
  const input = useChatInput()
  return (
    <>
      <span className="min-w-0 flex-1">{t("text")}</span>
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={IconXmark}
        aria-label={t("dismiss")}
        onClick={() => {
          onDismiss()
          // The button goes with the notice.
          input.current?.focus()
        }}
      />
    </>
  )
}
