/*
 * Lays out the details of a plugin as a description list: single texts first, then the homepage,
 * the lists of its parts and its root. A row without a value is left out, except for the root,
 * which is always drawn. The homepage becomes a link only after `toWebAddress` has accepted it.
 */
import type { ReactNode } from "react"
import type { LocalPluginDetails } from "#shared/records/local-plugins/LocalPlugin.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"

/**
 * Each entry is both a field of the details and a message key, and the order here is the order of
 * the rows.
 */
const texts = ["version", "author", "license"] as const
const lists = ["skills", "commands", "agents", "hooks"] as const

/** What is known of a plugin beside its description: a label and a value in each row. */
export function PluginDetailRows({ details }: { readonly details: LocalPluginDetails }) {
  const t = useTranslations("Plugins.local.details")
  const format = useFormatter()
  const homepage = toWebAddress(details.homepage)
  // The root stands in a left-to-right `bdi`, so that a path keeps the order of its parts in a
  // right-to-left language.
  return (
    <dl className="flex flex-col gap-2 text-ui-sm select-text">
      {texts.map(
        (key) => details[key] && <DetailRow key={key} label={t(key)} value={details[key]} />
      )}
      {homepage && (
        <DetailRow
          label={t("homepage")}
          value={
            <a
              href={homepage.href}
              target="_blank"
              rel="noreferrer"
              className="text-link underline"
            >
              {homepage.host}
            </a>
          }
        />
      )}
      {lists.map(
        (key) =>
          details[key].length > 0 && (
            <DetailRow
              key={key}
              label={t(key, { count: details[key].length })}
              value={format.list(details[key], { type: "unit" })}
            />
          )
      )}
      <DetailRow label={t("root")} value={<bdi dir="ltr">{details.root}</bdi>} />
    </dl>
  )
}

interface DetailRowProps {
  readonly label: string
  readonly value: ReactNode
}

const DetailRow = ({ label, value }: DetailRowProps) => (
  <div className="flex flex-wrap gap-x-4">
    <dt className="w-28 shrink-0 text-muted">{label}</dt>
    <dd className="min-w-[min(100%,--spacing(40))] flex-1 wrap-anywhere">{value}</dd>
  </div>
)

/** Its author has written it: it may be anything. */
function toWebAddress(address: string | null): URL | null {
  // `URL.parse` gives null where the constructor would throw: "harbour" has no scheme and ends
  // here. A `mailto:` address does parse, but the next line refuses it for its protocol.
  const url = address === null ? null : URL.parse(address)
  return url && ["https:", "http:"].includes(url.protocol) ? url : null
}
