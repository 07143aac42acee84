import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeConnection } from "./codeConnection.ts"

interface CodeConnectionIndicatorProps {
  readonly className?: string | undefined
}

/**
 * Says that the code service is out of reach, and whether it is because of this machine's network. Where there is
 * a composer, that says so itself.
 */
export function CodeConnectionIndicator({ className }: CodeConnectionIndicatorProps) {
  const t = useTranslations("Code.offline_status")
  const { status } = useCodeConnection()
  if (status === "online") return null
  return (
    <SivoAlert
      status="warning"
      title={t(status === "offline" ? "message" : "unreachable_message")}
      className={className}
    />
  )
}
