import type { SignInMessage } from "#shared/desktop/account/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** By the identity service's number, texts of our own for what people meet often. */
const known = {
  4000001: "invalidAddress",
  4000006: "wrongPassword",
  4000007: "addressTaken",
  4000008: "wrongCode",
  4000016: "wrongBackupCode",
  4070006: "wrongCode"
} as const

/** What the service says, in the user's language where we have it. */
export function useMessageText(): (message: SignInMessage) => string {
  const t = useTranslations("desktopAuth.message")
  return ({ id, text }) => {
    const key = (known as Readonly<Record<number, (typeof known)[keyof typeof known]>>)[id]
    return key ? t(key) : text
  }
}
