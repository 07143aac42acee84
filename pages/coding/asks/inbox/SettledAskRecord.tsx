/*
 * Draws the record of an ask that is over. The settled callback is read in two ways, as a
 * permission and as question and answer pairs, and whichever gives something is shown below the
 * headline.
 */
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import {
  readPermission,
  settledQaItemsOf,
  settledWhen,
  useInboxCopy,
  type SettledAskRecordProps
} from "../../../parts/inbox/index.ts"
import { PermissionDetails } from "../PermissionDetails.tsx"

/** What was asked, and what became of it. */
export function SettledAskRecord({ settled, outcome, at }: SettledAskRecordProps) {
  const t = useTranslations("Code.inbox.local")
  const copy = useInboxCopy()
  // Renders again each minute, so that the time in the headline keeps up while the record stays
  // open.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const permission = readPermission(settled.callback)
  // A list with entries changes the headline too: it then says just that the ask was answered, and
  // `outcome` is left out because the answers follow in full. An empty list shows `outcome` and no
  // answers.
  const items = settledQaItemsOf(settled)
  return (
    <div className="grid gap-4 px-hang text-ui-sm">
      <p className="text-ui-md wrap-anywhere">
        {/* The answers stand below. */}
        <bdi className="font-medium">{items.length > 0 ? t("answered") : outcome}</bdi>
        <span className="text-muted"> · {settledWhen(at, now, copy)}</span>
      </p>
      {permission && <PermissionDetails request={permission} />}
      {items.length > 0 && (
        <dl className="grid gap-3">
          {items.map(({ question, answer }, index) => (
            // oxlint-disable-next-line react/no-array-index-key -- the same question may come twice
            <div key={index} className="wrap-anywhere">
              <dt dir="auto" className="text-muted">
                {question}
              </dt>
              <dd dir="auto" className="whitespace-pre-wrap">
                {answer}
              </dd>
            </div>
          ))}
        </dl>
      )}
    </div>
  )
}
