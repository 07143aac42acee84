/*
 * Shows a carousel lying and one standing, over the same list of stalls. Each slide holds a
 * button, so that focus inside a slide can be tried too.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoCarousel, SivoCarouselItem } from "./SivoCarousel.tsx"

/**
 * The names also serve as React keys, so they must differ from one another.
 */
const stalls = ["Harbour", "Market square", "Station", "Kirkegata"]

function Stalls() {
  return (
    <SivoCarousel aria-label="Stalls" className="w-80 max-w-full">
      {stalls.map((name) => (
        <SivoCarouselItem key={name}>
          <div className="grid h-32 place-items-center rounded-card-md bg-muted inset-ring inset-ring-darker">
            <SivoButton variant="secondary">{name}</SivoButton>
          </div>
        </SivoCarouselItem>
      ))}
    </SivoCarousel>
  )
}

/**
 * The carousel needs its height here: the viewport takes what the controls leave of it, and
 * `h-full` stretches the slides to that.
 */
function Upright() {
  return (
    <SivoCarousel
      aria-label="Stalls from north to south"
      orientation="vertical"
      className="h-48 w-80 max-w-full"
    >
      {stalls.map((name) => (
        <SivoCarouselItem key={name}>
          <div className="grid h-full place-items-center rounded-card-md bg-muted inset-ring inset-ring-darker">
            <SivoButton variant="secondary">{name}</SivoButton>
          </div>
        </SivoCarouselItem>
      ))}
    </SivoCarousel>
  )
}

export default { title: "Carousels", examples: { Stalls, Upright } } satisfies GallerySection
