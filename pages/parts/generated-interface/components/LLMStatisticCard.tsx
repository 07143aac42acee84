/*
 * Draws a card with one large figure, an optional change beside it and a list of smaller metrics
 * below. Figures pass through `writeFigure`, which shortens the long fractions that a division
 * leaves.
 */
import { SivoFlex, SivoTypography } from "../../../base/design-system/index.ts"
import { LLMCard } from "./LLMCard.tsx"
import type { OwnProps } from "./OwnProps.ts"
import { writeFigure } from "./writeFigure.ts"

export interface Metric {
  readonly label: string
  readonly value: string | number
}

interface LLMStatisticCardProps extends OwnProps {
  readonly title: string
  readonly value: string | number
  readonly change?: string | undefined
  readonly metrics?: readonly Metric[] | undefined
}

/**
 * The title isn't handed to LLMCard, which would make a heading of it; it stands here as muted
 * text above the figure. A value of 0 is still drawn, since only `change` is tested for being
 * empty.
 */
export function LLMStatisticCard(props: LLMStatisticCardProps) {
  const { title, value, change, metrics, children: _children, ...ownProps } = props
  return (
    <LLMCard {...ownProps}>
      <SivoFlex direction="column" gap={0.5}>
        <SivoTypography size="sm" variant="muted" className="wrap-anywhere">
          {title}
        </SivoTypography>
        <SivoFlex alignItems="end" gapX={2} wrap="wrap">
          <SivoTypography size="2xl" weight="bold" className="wrap-anywhere">
            {writeFigure(value)}
          </SivoTypography>
          {change && (
            <SivoTypography size="sm" variant="muted" className="pb-1 wrap-anywhere">
              {writeFigure(change)}
            </SivoTypography>
          )}
        </SivoFlex>
      </SivoFlex>
      <StatisticCardMetrics metrics={metrics} />
    </LLMCard>
  )
}

export function StatisticCardMetrics({
  metrics
}: {
  readonly metrics?: readonly Metric[] | undefined
}) {
  // Nothing at all for a missing or empty list: an empty element would still take a gap in the
  // column of the card.
  if (!metrics?.length) return null
  return (
    <SivoFlex direction="column" gap={1}>
      {metrics.map(({ label, value }) => (
        <SivoFlex key={`${label}:${value}`} justifyContent="between" gapX={3} wrap="wrap">
          <SivoTypography
            size="sm"
            variant="muted"
            weight="semibold"
            className="min-w-0 wrap-anywhere"
          >
            {label}
          </SivoTypography>
          <SivoTypography size="sm" weight="bold" className="min-w-0 wrap-anywhere">
            {writeFigure(value)}
          </SivoTypography>
        </SivoFlex>
      ))}
    </SivoFlex>
  )
}
