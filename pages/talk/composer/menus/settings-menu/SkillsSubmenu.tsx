/*
 * Lists the registry skills among the shared items, narrowed by category and then by the search in
 * SearchedList. The category filters appear when the skills come from more than one source.
 * Choosing a skill hands the whole item to useMention, which puts it into the text.
 */
import { useState } from "react"
import { ListPages } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ChatInputList } from "../list/ChatInputList.tsx"
import { ChatInputListCategoryFilters } from "../list/ChatInputListCategoryFilters.tsx"
import { ChatInputSkillItem } from "../list/ChatInputSkillItem.tsx"
import type { RegistrySkill, SlashCommandItem, SlashCommandItemOf } from "../SlashCommandItem.ts"
import { SearchedList } from "./SearchedList.tsx"
import type { ListSubmenuProps } from "./SubmenuContent.tsx"
import { useMention } from "./useMention.ts"

type SkillItem = SlashCommandItemOf<"skill"> & { readonly data: RegistrySkill }

/**
 * These are filter values and translation keys at once. "all" is no source of a skill and is
 * handled separately in isShown.
 */
const categories = ["all", "user", "builtin"] as const

export function SkillsSubmenu({ source, hasAutoFocus }: ListSubmenuProps) {
  const t = useTranslations("Chat.chat_input.settings_menu.skill_categories")
  const mention = useMention()
  const [category, setCategory] = useState<(typeof categories)[number]>("all")
  const skills = source.items.filter(isRegistrySkill)
  // Counts distinct sources: two user skills give 1 and no filters, a user and a builtin skill
  // give 2.
  const hasCategories = new Set(skills.map(({ data }) => data.source)).size > 1
  // A chosen category stays in the state even when the filters vanish. Without the first
  // condition, "builtin" chosen earlier would leave an empty list once just user skills remain,
  // with no filter to undo it.
  const isShown = ({ data }: SkillItem): boolean =>
    !hasCategories || category === "all" || data.source === category
  return (
    <SearchedList
      items={skills.filter(isShown)}
      read={source.reads.skill}
      hasAutoFocus={hasAutoFocus}
      hasCompactIcons
      filters={
        hasCategories && (
          <ChatInputListCategoryFilters
            categories={categories.map((value) => ({ value, label: t(value) }))}
            value={category}
            onValueChange={setCategory}
          />
        )
      }
    >
      {(found) => (
        <ChatInputList>
          <ListPages items={found} getKey={({ id }) => id}>
            {(item) => <ChatInputSkillItem skill={item.data} onSelect={() => mention(item)} />}
          </ListPages>
        </ChatInputList>
      )}
    </SearchedList>
  )
}

/**
 * Other items can have the type "skill" as well; skillId in the data marks those that fit
 * RegistrySkill.
 */
const isRegistrySkill = (item: SlashCommandItem): item is SkillItem =>
  item.type === "skill" && "skillId" in item.data
