/*
 * Chooses a text key by whether a first name is given and whether the time is known, then
 * translates it.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { useGreetingDate } from "./useGreetingDate.ts"
import { getWorkGreetingTitleKey, getWorkGreetingTitleWithNameKey } from "./workGreetings.ts"

/** What greets the user over the work surface's composer. */
export function useWorkLandingTitle(firstName: string | null | undefined): string {
  const t = useTranslations("Chat")
  const date = useGreetingDate()
  // An empty name counts as none. At 19:00 the key is work_landing.evening, and with a name
  // work_landing.evening_user.
  if (!firstName) return t(date ? getWorkGreetingTitleKey(date) : "work_landing.welcome_back")
  return t(date ? getWorkGreetingTitleWithNameKey(date) : "work_landing.welcome_back_user", {
    firstName
  })
}
