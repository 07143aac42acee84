/*
 * Picks the greeting from the time of day, a roll and the user's first name, and fades to the new
 * words when the text changes.
 */
import { SivoPerWordCrossfade } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getTimeOfDay,
  GreetingTitle,
  isolateGreetingName,
  type Greeting
} from "../../../parts/landing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

/** Over the composer. Another time of day brings another greeting. */
export const CodeGreeting = () => (
  <GreetingTitle fallbackTitle={null}>
    {(greeting) => <GreetingText greeting={greeting} />}
  </GreetingTitle>
)

function GreetingText({ greeting: { date, roll } }: { readonly greeting: Greeting }) {
  const t = useTranslations("Code.home.greetings")
  // A blank name gives an empty first word, which leads to the greeting without a name.
  const [firstName = ""] = useAuthenticatedSession().session.user.name.trim().split(/\s+/)
  // A roll of 0.3 says hello, 0.5 already asks a question.
  const key = `${getTimeOfDay(date)}.${roll < 0.5 ? "hello" : "question"}` as const
  const text = firstName ? t(`${key}_user`, { firstName }) : t(key)
  return (
    <SivoPerWordCrossfade phraseKey={text}>
      {isolateGreetingName(text, firstName)}
    </SivoPerWordCrossfade>
  )
}
