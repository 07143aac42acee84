/*
 * Suggests things the assistant could write down and starts a chat with the onboarding skill when
 * one is clicked. Whether any of it appears depends on three app settings and on an answer from
 * the service. The same check and the chat hook are exported, so that other parts of the hub can
 * offer the same start.
 */
import { useQuery } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { KNOWLEDGE_ONBOARDING_SKILL_ID } from "#shared/records/knowledge/onboardingSkill.ts"
import {
  IconCalendarCheck,
  IconLightbulb,
  IconRepeat3,
  IconSuitcase,
  IconCrowd,
  SivoLoader,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useKnowledgeSkillChat, type KnowledgeSkillChatOptions } from "./useKnowledgeSkillChat.ts"

/** Whether a chat can begin or go on with the knowledge. */
export function useIsKnowledgeOnboardingAvailable(): boolean {
  // The hooks are called in a fixed list and not joined with &&, which would skip the later ones
  // after a false value and break React's order of hooks.
  const settings = [
    useAppSetting("knowledgeBaseEnabled"),
    useAppSetting("workTabEnabled"),
    useAppSetting("registrySkillsEnabled")
  ]
  // One setting that is off is enough to make this false, and the service is then not asked by
  // this query.
  const enabled = settings.every(({ value }) => value)
  const { data } = useQuery(
    procedureUtils.user.getKnowledgeToggleState.queryOptions(undefined, { enabled }),
    queryClient
  )
  // A disabled query can still hand out cached data, so the settings are tested again here. While
  // there is no answer yet, data is undefined and the result is false.
  return enabled && data?.enabled === true
}

/** The chat that writes the first documents, or goes on with them. */
export const useKnowledgeOnboardingChat = ({
  source,
  onSuccess
}: Pick<KnowledgeSkillChatOptions, "onSuccess"> & { readonly source: string }) =>
  useKnowledgeSkillChat({
    skillId: KNOWLEDGE_ONBOARDING_SKILL_ID,
    // Reports the start together with the source given by the caller. The suggestions below use
    // useKnowledgeSkillChat directly and pass no onStart, so this event does not come from them.
    onStart: () => track(TrackingEventName.KNOWLEDGE_ONBOARDING_STARTED, { source }),
    ...(onSuccess && { onSuccess })
  })

/**
 * Each name is both a translation key and a React key, so it has to be unique within its list,
 * though "people" may stand in both. The const assertion keeps the names as literal types for the
 * translation call.
 */
const suggestions = {
  first: [
    { name: "work", icon: IconSuitcase },
    { name: "people", icon: IconCrowd },
    { name: "habits", icon: IconRepeat3 }
  ],
  further: [
    { name: "week", icon: IconCalendarCheck },
    { name: "gaps", icon: IconLightbulb },
    { name: "people", icon: IconCrowd }
  ]
} as const

export interface KnowledgeSuggestedSkillsProps {
  /** Tells with which features a chat begins, at that moment. */
  readonly getFeatures: () => readonly string[]
  /** Nothing is written down yet. */
  readonly isNew?: boolean
}

/** What the assistant could write down next. */
export function KnowledgeSuggestedSkills({
  getFeatures,
  isNew = false
}: KnowledgeSuggestedSkillsProps) {
  const t = useTranslations("Knowledge.suggestions")
  const isAvailable = useIsKnowledgeOnboardingAvailable()
  // Leaves out the heading along with the suggestions, so no empty section remains.
  if (!isAvailable) return null
  return (
    <section>
      <h2 className="mb-2 text-ui-xs font-medium text-subtle">
        {t(isNew ? "title_first" : "title")}
      </h2>
      <ul className="grid gap-2 sm:grid-cols-2 lg:grid-cols-3">
        {suggestions[isNew ? "first" : "further"].map(({ name, icon }) => (
          <KnowledgeSkillSuggestion
            key={name}
            icon={icon}
            prompt={t(name)}
            skillId={KNOWLEDGE_ONBOARDING_SKILL_ID}
            getFeatures={getFeatures}
          />
        ))}
      </ul>
    </section>
  )
}

interface KnowledgeSkillSuggestionProps extends Pick<KnowledgeSuggestedSkillsProps, "getFeatures"> {
  readonly icon: IconComponent
  /**
   * Already translated. It is the label on the button and also the text handed to the chat, so
   * changing the wording changes what the assistant is asked.
   */
  readonly prompt: string
  readonly skillId: string
}

function KnowledgeSkillSuggestion({
  icon: Icon,
  prompt,
  skillId,
  getFeatures
}: KnowledgeSkillSuggestionProps) {
  // Called once per suggestion, which is why each one is a component of its own and not plain
  // markup inside the map.
  const { isReady, isLoading, start } = useKnowledgeSkillChat({ skillId })
  if (!isReady) return null
  return (
    <li>
      <button
        type="button"
        aria-busy={isLoading}
        onClick={() => void start(prompt, getFeatures())}
        className="flex h-full w-full items-start gap-2.5 rounded-card-md border border-default p-3 text-start hover:bg-state-hover"
      >
        {isLoading ? (
          <SivoLoader size="xs" />
        ) : (
          <Icon size={16} aria-hidden className="mt-0.5 shrink-0 text-subtle" />
        )}
        <span dir="auto" className="min-w-0 wrap-anywhere">
          {prompt}
        </span>
      </button>
    </li>
  )
}
