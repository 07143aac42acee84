/*
 * Draws knowledge topics as compact rows, in the order in which they are given. It neither filters
 * nor sorts: the caller passes what is to be seen and learns through a callback which topic was
 * pressed.
 */
import { IconBookBookmark, ListPages } from "../../../../base/design-system/index.ts"
import { ChatInputLargeListItem } from "./ChatInputLargeListItem.tsx"
import { ChatInputList } from "./ChatInputList.tsx"
import { ChatInputListItemGlyph } from "./ChatInputListItemGlyph.tsx"

export interface ChatInputKnowledgeTopic {
  readonly id: string
  readonly name: string
}

/**
 * Generic, so that the callback gets the caller's own item back with all its fields, though the
 * list itself reads only the id and the name.
 */
export interface ChatInputKnowledgeListProps<Topic extends ChatInputKnowledgeTopic> {
  readonly topics: readonly Topic[]
  readonly onTopicSelect: (topic: Topic) => void
}

export function ChatInputKnowledgeList<Topic extends ChatInputKnowledgeTopic>({
  topics,
  onTopicSelect
}: ChatInputKnowledgeListProps<Topic>) {
  return (
    <ChatInputList className="w-full">
      <ListPages items={topics} getKey={({ id }) => id}>
        {(topic) => (
          <ChatInputLargeListItem
            isCompact
            icon={<KnowledgeTopicIcon />}
            name={topic.name}
            onSelect={() => onTopicSelect(topic)}
          />
        )}
      </ListPages>
    </ChatInputList>
  )
}

export const KnowledgeTopicIcon = () => <ChatInputListItemGlyph icon={IconBookBookmark} />
