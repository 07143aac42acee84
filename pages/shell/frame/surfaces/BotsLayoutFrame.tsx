import type { ReactNode } from "react"
import { BotProjectsProvider, useRoomOutbox } from "../../../bots/projects/index.ts"
import { NewChonkDialogMount } from "../../../places/bots/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"

/** Around all pages with bots. */
export const BotsLayoutFrame = ({ children }: { readonly children: ReactNode }) => (
  <ChatInputProvider>
    <div className="flex min-h-0 w-full flex-1 flex-col">
      <BotProjectsProvider>
        <LeftRoomPosts />
        {children}
        <NewChonkDialogMount />
      </BotProjectsProvider>
    </div>
  </ChatInputProvider>
)

/** What an earlier visit couldn't send goes, whichever page is open. */
function LeftRoomPosts() {
  useRoomOutbox()
  return null
}
