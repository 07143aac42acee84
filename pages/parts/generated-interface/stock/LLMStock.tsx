/*
 * Draws a card with the date range, the latest figures of each ticker and a line chart. One memo
 * turns the props into a basis, chart rows and, for percentages, an axis range. The figures read
 * the same points through the same helper as the rows, so the change beside a price agrees with
 * the end of its percent line. Without rows the chart is left out.
 */
import { useMemo } from "react"
import { cn, SivoFlex, SivoLineChart, SivoTypography } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { FactLine } from "../components/FactLine.tsx"
import { LLMCard } from "../components/LLMCard.tsx"
import type { OwnProps } from "../components/OwnProps.ts"
import { formatStockPrice, getStockCurrencySymbol } from "./formatStockPrice.ts"
import {
  buildStockChartRows,
  canCompare,
  formatStockRange,
  getPoints,
  isPrice,
  readSeriesValue,
  STOCK_CHART_X_AXIS_KEY,
  type StockRange
} from "./stockChartRows.ts"
import { getNiceStockPercentDomain } from "./stockPercentDomain.ts"

interface LLMStockProps extends StockRange, OwnProps {
  readonly currency?: string | undefined
  readonly title?: string | undefined
}

/** Prices over time. Several tickers are compared by their change: their prices say nothing together. */
export function LLMStock(props: LLMStockProps) {
  // The children are taken out of what goes on to the card, because its content is made here.
  const { startDate, endDate, values, currency, title, children: _children, ...ownProps } = props
  const t = useTranslations("GeneratedInterface")
  const locale = useLocale()
  // The memo compares values by identity, so a new object with equal prices builds the rows again.
  const { range, tickers, basis, rows, domain } = useMemo(() => {
    const range = { startDate, endDate, values }
    const tickers = Object.keys(values)
    const areComparable = tickers.every((ticker) => canCompare(getPoints(range, ticker)))
    // One ticker whose first nonzero price is not above 0 puts all of them back on prices.
    // Otherwise 50 to 55 and 200 to 210 are drawn as 10% and 5%.
    const basis = tickers.length > 1 && areComparable ? "percent" : "price"
    const rows = buildStockChartRows({ basis, locale, range, tickers })
    const domain = basis === "percent" ? getNiceStockPercentDomain(rows, tickers) : undefined
    return { range, tickers, basis, rows, domain }
  }, [startDate, endDate, values, locale])
  return (
    <LLMCard title={title ?? t("stock")} {...ownProps}>
      <FactLine
        facts={[formatStockRange(range, locale), currency].filter((fact) => fact !== undefined)}
      />
      <SivoFlex gapX={6} gapY={2} wrap="wrap">
        {tickers.map((ticker) => (
          <Figures
            key={ticker}
            ticker={ticker}
            points={getPoints(range, ticker)}
            currency={currency}
          />
        ))}
      </SivoFlex>
      {rows.length > 0 && (
        <SivoLineChart
          data={rows}
          xAxis={STOCK_CHART_X_AXIS_KEY}
          yAxisKeys={tickers}
          // Many points of a long range have the same label.
          preserveDataOrder
          unit={basis === "percent" ? "%" : getStockCurrencySymbol(currency, locale)}
          valueRange={domain}
        />
      )}
    </LLMCard>
  )
}

interface FiguresProps {
  readonly ticker: string
  readonly points: readonly (number | null)[]
  readonly currency: string | undefined
}

/** The last price, and how it has changed since the first. */
function Figures({ ticker, points, currency }: FiguresProps) {
  const locale = useLocale()
  // Gaps at the end are skipped. Without any price the index is -1, the lookup gives undefined and
  // the ticker shows nothing.
  const last = points.findLastIndex(isPrice)
  const price = points[last]
  if (!isPrice(price)) return null
  // This is in percent: 100 to 120 gives about 20, and the division by 100 below makes it the 0.2
  // that percent formatting expects.
  const change = readSeriesValue(points, last, "percent")
  return (
    <SivoFlex direction="column" className="min-w-0">
      <SivoTypography size="sm" variant="muted" weight="medium" className="wrap-anywhere">
        {ticker}
      </SivoTypography>
      <SivoFlex alignItems="end" gapX={2} wrap="wrap">
        <SivoTypography size="xl" weight="bold">
          {formatStockPrice(price, currency, locale)}
        </SivoTypography>
        {change !== null && (
          <span className={cn("text-ui-sm", change < 0 ? "text-danger" : "text-success")}>
            {(change / 100).toLocaleString(locale, {
              style: "percent",
              maximumFractionDigits: 1,
              signDisplay: "exceptZero"
            })}
          </span>
        )}
      </SivoFlex>
    </SivoFlex>
  )
}
