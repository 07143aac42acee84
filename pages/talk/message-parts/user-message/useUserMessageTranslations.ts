import { useTranslations } from "../../../base/i18n/index.ts"

/** The texts around what the user wrote. */
export const useUserMessageTranslations = () => useTranslations("Chat.user_message")
