/*
 * Shows the introduction slides in a carousel and starts a slide's content anew each time the
 * carousel comes to rest on it. A watcher inside the carousel reads the selected index and hands
 * the slide's name to the parent, which stores the selection, raises that slide's count and
 * records the view. The count is the key of the slide's content, so raising it makes React mount
 * that content again.
 */
import { useEffect, useEffectEvent, useState } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import {
  SivoCarousel,
  SivoCarouselItem,
  useCarousel,
  useSivoDeviceType
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { AutomationsKnowledgeAnimation } from "./AutomationsKnowledgeAnimation.tsx"
import { KnowledgeHubVisual, KnowledgeTopicRail } from "./KnowledgeHubVisual.tsx"

/**
 * The order here is the order on screen, and the watcher turns an index back into a name through
 * the same array. The names are also the prefixes of translation keys, such as "build.title", and
 * the value sent with tracking.
 */
const slides = ["build", "automations", "mend"] as const
type SlideName = (typeof slides)[number]

/** What the assistant writes down, and what that is good for. */
export function KnowledgeIntroductionCarousel() {
  const t = useTranslations("Knowledge.introduction")
  const isMobileLayout = useSivoDeviceType() === "mobile"
  const [selected, setSelected] = useState<SlideName>(slides[0])
  /** How often each slide was shown: its animation begins anew each time. */
  const [replays, setReplays] = useState<Readonly<Partial<Record<SlideName, number>>>>({})
  // A slide not yet shown has no count, which reads as 0: the first showing changes its key from 0
  // to 1, the next from 1 to 2. The other slides keep their keys and are not mounted again.
  const show = (name: SlideName): void => {
    setSelected(name)
    setReplays((before) => ({ ...before, [name]: (before[name] ?? 0) + 1 }))
    track(TrackingEventName.KNOWLEDGE_INTRODUCTION_SLIDE_VIEWED, { slide: name })
  }
  const topics = [t("topics.customers"), t("topics.projects"), t("topics.numbers")]
  // The watcher stands beside the keyed div, not in it. Inside, each new key would mount it again,
  // its effect would call show, and the count would rise without end.
  return (
    <SivoCarousel aria-label={t("title")} className="w-full max-w-170">
      {slides.map((name, index) => (
        <SivoCarouselItem key={name} aria-label={t(`${name}.title`)}>
          {index === 0 && <SlideWatcher onShow={show} />}
          <div key={replays[name] ?? 0} className="flex flex-col gap-4">
            {name === "automations" ? (
              <AutomationsKnowledgeAnimation
                isMobileLayout={isMobileLayout}
                isSelected={selected === name}
              />
            ) : (
              <KnowledgeHubVisual intent={name} />
            )}
            <div className="flex flex-col gap-1 text-center">
              <h2 className="text-ui-md font-medium">{t(`${name}.title`)}</h2>
              <p className="text-balance text-muted">{t(`${name}.description`)}</p>
            </div>
            {name === "build" && <KnowledgeTopicRail topics={topics} />}
          </div>
        </SivoCarouselItem>
      ))}
    </SivoCarousel>
  )
}

/** Tells of each slide that the carousel comes to rest on. */
function SlideWatcher({ onShow }: { readonly onShow: (name: SlideName) => void }) {
  // The index is read with a hook of the carousel, which is why this is a component below
  // SivoCarousel that draws nothing, and why a single slide renders it.
  const { selectedIndex } = useCarousel()
  // An effect event sees the latest onShow without being a dependency. The parent makes a new
  // onShow at each render, so as a dependency it would report the same slide again after every
  // render.
  const tell = useEffectEvent((index: number) => {
    const name = slides[index]
    if (name) onShow(name)
  })
  useEffect(() => tell(selectedIndex), [selectedIndex])
  return null
}
