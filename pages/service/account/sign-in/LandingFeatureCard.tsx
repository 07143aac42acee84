import { SivoCard, SivoTypographyP, type IconComponent } from "../../../base/design-system/index.ts"

export interface LandingFeature {
  readonly icon: IconComponent
  /** Names the feature, and its card. */
  readonly label: string
  readonly description: string
}

export interface LandingFeatureCardProps {
  readonly feature: LandingFeature
  /** Its place in the row: the cards come in one after the other. */
  readonly index: number
}

const FIRST_DELAY_MS = 300
const STEP_DELAY_MS = 85

export function LandingFeatureCard({
  feature: { icon: Icon, label, description },
  index
}: LandingFeatureCardProps) {
  return (
    <SivoCard
      className="animate-settle p-4"
      style={{
        animationDelay: `${FIRST_DELAY_MS + STEP_DELAY_MS * index}ms`,
        animationFillMode: "backwards"
      }}
    >
      <Icon aria-hidden className="mb-3 size-5" />
      <SivoTypographyP weight="bold">{label}</SivoTypographyP>
      <SivoTypographyP size="sm" variant="muted">
        {description}
      </SivoTypographyP>
    </SivoCard>
  )
}
