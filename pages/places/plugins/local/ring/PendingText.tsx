import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"
import { type PendingPackage } from "../../../../parts/plugins/index.ts"
import { getShownProgress } from "./getShownProgress.ts"

/** Which step a plugin's package has reached on its way. */
export function PendingText({ pending: { kind, progress } }: { readonly pending: PendingPackage }) {
  const t = useTranslations("Plugins.local.pending")
  const format = useFormatter()
  if (kind !== "downloading" || progress === null) return t(kind)
  const percent = format.number(getShownProgress(progress), { style: "percent" })
  return t("downloading_percent", { percent })
}

/** Says it to those who do not see the ring. */
export const LocalPluginPendingStatus = ({
  pending
}: {
  readonly pending: PendingPackage | null
}) => (
  <span role="status" className="sr-only">
    {pending && <PendingText pending={pending} />}
  </span>
)
