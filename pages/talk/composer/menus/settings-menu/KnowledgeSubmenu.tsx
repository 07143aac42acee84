/*
 * Offers the knowledge topics of the shared source under a search. A press passes the whole item
 * to the function from useMention, which is why the list keeps the item's type.
 */
import { ChatInputKnowledgeList } from "../list/ChatInputKnowledgeList.tsx"
import { SearchedList } from "./SearchedList.tsx"
import type { ListSubmenuProps } from "./SubmenuContent.tsx"
import { useMention } from "./useMention.ts"

export function KnowledgeSubmenu({ source, hasAutoFocus }: ListSubmenuProps) {
  const mention = useMention()
  return (
    <SearchedList
      items={source.items.filter((item) => item.type === "knowledge")}
      read={source.reads.knowledge}
      hasAutoFocus={hasAutoFocus}
      hasCompactIcons
    >
      {(topics) => <ChatInputKnowledgeList topics={topics} onTopicSelect={mention} />}
    </SearchedList>
  )
}
