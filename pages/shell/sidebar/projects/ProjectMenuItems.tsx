import type { ListChat } from "#shared/service/chat.ts"
import {
  IconFolder,
  SivoDropdownMenuItem,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  isOptimisticProjectId,
  type ChatHistoryQueryInput
} from "../../../parts/chat-lists/index.ts"
import {
  useAddChatToProject,
  useRemoveChatFromProject,
  WorkProjectIcon
} from "../../../places/chat/index.ts"
import { useProjects } from "./useProjects.ts"

export interface ProjectMenuItemsProps {
  readonly chat: ListChat
  /** Of the sidebar that the chat stands in. */
  readonly history: ChatHistoryQueryInput
  /** Does it once the menu has closed. */
  readonly onPick: (action: () => void) => void
}

/** In the menu of a chat: puts it into a project, or takes it out. */
export function ProjectMenuItems({ chat, history, onPick }: ProjectMenuItemsProps) {
  const t = useTranslations("Projects")
  const { id: chatId, projectId: ownId } = chat
  const others = (useProjects(history) ?? []).filter(
    ({ id }) => id !== ownId && !isOptimisticProjectId(id)
  )
  const addToProject = useAddChatToProject()
  const removeFromProject = useRemoveChatFromProject()
  return (
    <>
      {others.length > 0 && (
        <SivoDropdownMenuSub>
          <SivoDropdownMenuSubTrigger icon={IconFolder}>
            {t("move_chat")}
          </SivoDropdownMenuSubTrigger>
          <SivoDropdownMenuSubContent className="max-w-80">
            {others.map(({ id, name, icon }) => (
              <SivoDropdownMenuItem
                key={id}
                onClick={() => onPick(() => addToProject({ chatId, projectId: id }))}
              >
                <WorkProjectIcon
                  icon={icon}
                  size="sm"
                  fallback={<IconFolder size={16} aria-hidden className="shrink-0 text-muted" />}
                />
                <bdi className="truncate">{name}</bdi>
              </SivoDropdownMenuItem>
            ))}
          </SivoDropdownMenuSubContent>
        </SivoDropdownMenuSub>
      )}
      {ownId !== null && (
        <SivoDropdownMenuItem
          icon={IconFolder}
          onClick={() => onPick(() => removeFromProject({ chatId, projectId: ownId }))}
        >
          {t("remove_chat")}
        </SivoDropdownMenuItem>
      )}
    </>
  )
}
