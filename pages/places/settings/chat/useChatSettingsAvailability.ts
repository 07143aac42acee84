/*
 * Answers for each chat setting whether it is there. Three answers are passed through from the
 * caller; localisation is worked out from the person's country.
 */
import type { UserSession } from "#shared/service/session.ts"
import { getCountryFromISO3166 } from "./getCountryFromISO3166.ts"

/**
 * The caller brings the flags; of the session only the user's country is read, where "DE" allows
 * localisation and "EU" or no code does not.
 */
export interface ChatSettingsQuestion {
  readonly session: UserSession
  readonly isAcceleratedAnswerAvailable: boolean
  readonly isKnowledgeFeatureAvailable: boolean
  readonly isMemoriesFeatureAvailable: boolean
}

/** Which of the chat's settings there are for this person. */
export const useChatSettingsAvailability = ({
  session,
  isAcceleratedAnswerAvailable,
  isKnowledgeFeatureAvailable,
  isMemoriesFeatureAvailable
}: ChatSettingsQuestion) => ({
  flashAnswers: isAcceleratedAnswerAvailable,
  memories: isMemoriesFeatureAvailable,
  knowledge: isKnowledgeFeatureAvailable,
  localisation: getCountryFromISO3166(session.user.country) !== null
})
