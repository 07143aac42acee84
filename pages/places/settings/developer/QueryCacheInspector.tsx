/*
 * Shows the shared queries in a table, with the size of each value and whether it is stored.
 * useInspectedQueries delivers the state: null while loading, then either a failure with its
 * message or the list of keys. The table remembers which row is open, and QueryRow turns one query
 * into its cells and, when open, its content.
 */
import { useState } from "react"
import type { InspectedQuery } from "#shared/desktop/query-sync/rpc.ts"
import {
  SivoLoaderCentered,
  SivoTypographyH3,
  SivoTypographyP
} from "../../../base/design-system/index.ts"
import { useFormatFileSize, useTranslations } from "../../../base/i18n/index.ts"
import { useInspectedQueries } from "./useInspectedQueries.ts"

/** The queries that all windows share, with what is held of each. */
export function QueryCacheInspector() {
  const t = useTranslations("settings.developer.queryCache")
  const inspection = useInspectedQueries()
  // Holds an id and not a position, so the same query stays open when the list changes around it.
  // A single id also means that opening one row closes another.
  const [openId, setOpenId] = useState<string | null>(null)
  return (
    <>
      <SivoTypographyH3 size="sm" weight="medium">
        {t("title")}
      </SivoTypographyH3>
      <SivoTypographyP size="sm" variant="muted" className="pb-3">
        {t("description")}
      </SivoTypographyP>
      {inspection === null && <SivoLoaderCentered />}
      {inspection?.status === "failed" && (
        <SivoTypographyP role="alert" size="sm" variant="destructive" className="wrap-anywhere">
          {inspection.message}
        </SivoTypographyP>
      )}
      {inspection?.status === "ready" && (
        <table className="w-full table-fixed text-ui-sm">
          <thead>
            <tr className="border-b border-default text-start text-ui-xs text-subtle">
              <th className="py-1.5 text-start font-normal">{t("query")}</th>
              <th className="w-24 py-1.5 text-end font-normal">{t("value")}</th>
              <th className="w-20 py-1.5 text-end font-normal">{t("stored")}</th>
            </tr>
          </thead>
          <tbody>
            {inspection.keys.map((key) => {
              // Serves as React's key and as the mark of the open row, so it has to be the same on
              // each render.
              const id = keyId(key)
              return (
                <QueryRow
                  key={id}
                  query={key}
                  isOpen={id === openId}
                  onToggle={() => setOpenId(id === openId ? null : id)}
                />
              )
            })}
          </tbody>
        </table>
      )}
    </>
  )
}

/**
 * A row keeps no state of its own: whether it is open is decided by the table.
 */
interface QueryRowProps {
  readonly query: InspectedQuery
  readonly isOpen: boolean
  readonly onToggle: () => void
}

function QueryRow({ query, isOpen, onToggle }: QueryRowProps) {
  const t = useTranslations("settings.developer.queryCache")
  const { path, input, value, stored } = query
  // Tells three cases apart together with value: no value at all, a value without data, which is
  // shown as cleared, and a value with data, whose length is shown as a size.
  const data = value !== null && "data" in value ? value.data : null
  const formatSize = useFormatFileSize()
  // The open part shows the input, then the data up to shownLength; whichever is empty is dropped,
  // so no blank line remains. Data of length 25,000 is cut to its first 20,000, while the size
  // above still counts all of it.
  return (
    <>
      <tr className="border-b border-default">
        <td>
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={onToggle}
            className="w-full truncate py-1.5 hover:underline"
          >
            {path}
          </button>
        </td>
        <td className="text-end text-muted">
          {value === null ? t("noValue") : data === null ? t("cleared") : formatSize(data.length)}
        </td>
        <td className="text-end text-muted">{stored && t("yes")}</td>
      </tr>
      {isOpen && (
        <tr className="border-b border-default">
          <td colSpan={3}>
            <pre
              dir="ltr"
              className="max-h-60 overflow-y-auto py-2 text-code whitespace-pre-wrap wrap-anywhere text-muted"
            >
              {[input, data?.slice(0, shownLength)].filter(Boolean).join("\n")}
            </pre>
          </td>
        </tr>
      )}
    </>
  )
}

/**
 * All three parts are needed: the same path may be asked with different inputs, and each of these
 * is a row of its own.
 */
function keyId({ path, type, input }: InspectedQuery): string {
  return `${type} ${path} ${input}`
}

/** Some answers are larger than a page can lay out while one waits. */
const shownLength = 20_000
