/*
 * Carries a carousel's position, orientation and scroll functions to the parts inside it. The
 * context starts as null, which `useCarousel` hands to `useRequiredContext` together with the
 * message for a part outside a carousel.
 */
import { createContext } from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

export interface CarouselState {
  readonly selectedIndex: number
  readonly slideCount: number
  readonly canScrollPrev: boolean
  readonly canScrollNext: boolean
}

export interface CarouselContextValue extends CarouselState {
  readonly orientation: "horizontal" | "vertical"
  readonly scrollPrev: () => void
  readonly scrollNext: () => void
}

export const CarouselContext = createContext<CarouselContextValue | null>(null)

export function useCarousel(): CarouselContextValue {
  return useRequiredContext(CarouselContext, "useCarousel must be used within a SivoCarousel")
}
