/*
 * Draws a decorative scene for the introduction: a row of icon cards above a small note with a
 * highlighted line. It is built only while its slide is selected, and hidden from screen readers.
 */
import {
  IconCalendar,
  IconChartBar,
  IconEnvelope,
  IconMicrophone,
  IconTable
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import "./introduction.css"

/**
 * The order counts: small screens show the first ones, and the delay of each card follows from its
 * position.
 */
const icons = [IconEnvelope, IconCalendar, IconMicrophone, IconTable, IconChartBar]
const iconsOnSmallScreens = 3

export interface AutomationsKnowledgeAnimationProps {
  readonly isMobileLayout: boolean
  readonly isSelected: boolean
}

/** Tasks that run by themselves write down what they find. */
export function AutomationsKnowledgeAnimation({
  isMobileLayout,
  isSelected
}: AutomationsKnowledgeAnimationProps) {
  const t = useTranslations("Knowledge.introduction.log")
  // The empty box has the same height as the scene, so the layout does not jump. Since the scene
  // is mounted anew on selection, its CSS animations start from the beginning.
  if (!isSelected) return <div className="h-44" />
  return (
    <div
      aria-hidden
      className="flex h-44 flex-col items-center justify-center gap-4 overflow-hidden rounded-card-md bg-desk px-4"
    >
      <AutomationsIconCards isSelected={isSelected} isMobileLayout={isMobileLayout} />
      <div className="w-full max-w-90 rounded-card-md bg-card px-4 py-2.5 text-ui-xs shadow-card ring-1 ring-darker">
        <p className="font-medium">{t("title")}</p>
        <p className="text-muted">{t("before")}</p>
        <p>
          <mark className="knowledge-highlight">{t("highlight")}</mark>
        </p>
      </div>
    </div>
  )
}

/**
 * Each card starts 120 ms after the one before it: 0, 120, 240, 360 and 480 ms for five cards, up
 * to 240 ms for the three on a mobile layout. The fixed direction keeps that sequence running from
 * left to right in right-to-left languages too.
 */
const AutomationsIconCards = ({ isSelected, isMobileLayout }: AutomationsKnowledgeAnimationProps) =>
  isSelected && (
    <div dir="ltr" className="flex gap-3">
      {icons.slice(0, isMobileLayout ? iconsOnSmallScreens : icons.length).map((Icon, index) => (
        <span
          // oxlint-disable-next-line react/no-array-index-key -- they never move
          key={index}
          className="knowledge-icon-card grid place-items-center rounded-card-md bg-card p-2 shadow-card ring-1 ring-darker"
          style={{ animationDelay: `${index * 120}ms` }}
        >
          <Icon size={18} className="icon-accent text-default" />
        </span>
      ))}
    </div>
  )
