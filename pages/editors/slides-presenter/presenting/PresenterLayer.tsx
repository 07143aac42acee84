/*
 * Draws one slide and keeps its builds at the step the show asks for. The SVG text arrives first,
 * is mounted, and the mounted tree yields the targets for a build player. That player then either
 * shows a step at rest or plays the next one and reports its end. The effects rely on their order:
 * the one that makes the player has to run before the one that uses it.
 */
import { type Ref, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react"
import { cn } from "../../../base/design-system/index.ts"
import {
  type MountedSlide,
  PresentationSlideMarkup,
  type SlideResources
} from "../slide/PresentationSlideMarkup.tsx"
import { type BuildPlayer, createBuildPlayer } from "./builds/createBuildPlayer.ts"
import { paragraphNodesOf, resolveTargets } from "./builds/resolveTargets.ts"
import type { PresenterSlide } from "./PresentationPresenter.tsx"
import { nextStep } from "./presenterState.ts"

interface PresenterLayerProps {
  readonly ref: Ref<HTMLDivElement>
  readonly slide: PresenterSlide
  readonly resources: SlideResources
  readonly drawSlide: (slideId: string) => Promise<string | null>
  readonly reducedMotion: boolean
  /** Slides that nobody sees yet wait behind the others. */
  readonly place: "shown" | "leaving" | "waiting"
  /** The last step whose builds count as played. */
  readonly step: number
  /** The builds of the step after it play. */
  readonly isBuilding: boolean
  readonly onDrawn: (slideId: string) => void
  readonly onBuildEnd: () => void
}

/** One slide of a show, with its builds. */
export function PresenterLayer({
  ref,
  slide: { slideId, builds },
  resources,
  drawSlide,
  reducedMotion,
  place,
  step,
  isBuilding,
  onDrawn,
  onBuildEnd
}: PresenterLayerProps) {
  const [svg, setSvg] = useState<string | null>(null)
  const [mounted, setMounted] = useState<MountedSlide | null>(null)
  const isWaiting = place === "waiting"
  const player = useRef<BuildPlayer | null>(null)
  // The callbacks may be new on each render. As effect events they are called in their newest form
  // without starting the drawing or a build again.
  const draw = useEffectEvent(drawSlide)
  const tellDrawn = useEffectEvent(onDrawn)
  const endBuild = useEffectEvent(onBuildEnd)
  useEffect(() => {
    // A drawing that arrives after the slide has changed is dropped.
    let isCurrent = true
    // A worker that has ended ends the editor, and the show with it.
    draw(slideId).then(
      (drawn) => isCurrent && setSvg(drawn),
      () => {}
    )
    return () => {
      isCurrent = false
    }
  }, [slideId])
  useLayoutEffect(() => {
    const root = mounted?.host.querySelector("svg")
    if (!root) return undefined
    const paragraphNodes = paragraphNodesOf(builds)
    const entries = builds.map((build) => ({
      build,
      targets: resolveTargets(root, build.target, paragraphNodes)
    }))
    player.current = createBuildPlayer(root, entries, { reducedMotion })
    // Told only now, since a transition may begin as soon as the slide counts as drawn.
    tellDrawn(slideId)
    return () => player.current?.dispose()
  }, [mounted, slideId, builds, reducedMotion])
  useLayoutEffect(() => {
    // A waiting layer gets its state once it is shown or leaves, because isWaiting is a
    // dependency.
    if (!mounted || !player.current || isWaiting) return undefined
    const next = isBuilding ? nextStep(builds, step) : undefined
    if (next === undefined) {
      player.current.show(step)
      return undefined
    }
    let isCurrent = true
    const playback = player.current.play(next)
    const follow = async (): Promise<void> => {
      const end = await playback.finished
      if (isCurrent && end === "finished") endBuild()
    }
    void follow()
    return () => {
      // The animations go on: the next show, play or dispose of the player cancels them. Only the
      // report is dropped.
      isCurrent = false
    }
  }, [mounted, builds, step, isBuilding, isWaiting])
  return (
    <div
      ref={ref}
      className={cn(
        "absolute inset-0 overflow-hidden",
        place === "shown" && "z-1",
        isWaiting && "hidden"
      )}
    >
      {svg !== null && (
        <PresentationSlideMarkup
          svg={svg}
          resources={resources}
          className="absolute inset-0"
          onMount={setMounted}
        />
      )}
    </div>
  )
}
