/*
 * Draws the gallery page from a view, which says what to show, and the sections that were loaded
 * for it. A view with an example shows that one alone. Otherwise each section gets a column per
 * theme, and an example that needs its own window is put in a frame whose address is the same view
 * narrowed to that example, so the page ends up rendering itself through the first path.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import { cn } from "../kit/cn.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import {
  SivoTypographyH1,
  SivoTypographyH2,
  SivoTypographyH3,
  SivoTypographyP
} from "../text/SivoTypography.tsx"
import type { GallerySection } from "./GallerySection.ts"
import { addressOf, type GalleryView } from "./galleryView.ts"

/**
 * A string in place of a section is the reason why it failed, and is printed where the section
 * would be. The others still show.
 */
export interface GalleryProps {
  readonly view: GalleryView
  /** By name; in place of one that did not load the reason. */
  readonly sections: readonly (readonly [string, GallerySection | string])[]
}

export function Gallery({ view, sections }: GalleryProps) {
  // Takes the first section only, so whoever asks for an example must pass its section first.
  if (view.example) return <OnlyExample section={sections[0]?.[1]} name={view.example} />
  // Without a chosen theme both stand side by side, and each example is mounted twice.
  const themes = view.theme ? [view.theme] : (["light", "dark"] as const)
  return (
    <main className="min-h-screen bg-default">
      {!view.section && <Header view={view} />}
      {sections.map(([name, section]) => (
        <div key={name} data-section={name} className="flex">
          {themes.map((theme) => (
            <div key={theme} data-theme={theme} className="min-w-0 flex-1 bg-default px-12 py-6">
              {typeof section === "string" ? (
                <SivoTypographyP variant="destructive">{`${name}: ${section}`}</SivoTypographyP>
              ) : (
                <Section view={{ ...view, theme, section: name }} section={section} />
              )}
            </div>
          ))}
        </div>
      ))}
    </main>
  )
}

/**
 * A section that is missing or failed ends in the same message as an unknown name.
 */
function OnlyExample({
  section,
  name
}: {
  section: GallerySection | string | undefined
  name: string
}) {
  const example = typeof section === "object" ? section.examples[name] : undefined
  if (!example) return `There is no example "${name}"`
  // An example is either a component or an object that holds one along with its frame's settings.
  const Example = typeof example === "function" ? example : example.Example
  return (
    <main className="min-h-screen bg-default">
      <Example />
    </main>
  )
}

/**
 * Each choice is a link that changes one part of the view and keeps the rest, so choosing "Dark"
 * does not undo "Right to left".
 */
function Header({ view }: { readonly view: GalleryView }) {
  const choices: readonly (readonly [string, Partial<GalleryView>])[] = [
    ["Both themes", { theme: null }],
    ["Light", { theme: "light" }],
    ["Dark", { theme: "dark" }],
    ["Left to right", { dir: "ltr" }],
    ["Right to left", { dir: "rtl" }]
  ]
  return (
    <SivoFlex alignItems="end" justifyContent="between" className="px-12 pt-10 pb-4">
      <SivoTypographyH1>Components</SivoTypographyH1>
      <SivoFlex gap={0.5}>
        {choices.map(([label, change]) => {
          const address = addressOf({ ...view, ...change })
          // A choice that changes nothing leads to the present address. With theme null and
          // direction "rtl", both "Both themes" and "Right to left" are marked.
          const isShown = address === addressOf(view)
          return (
            <SivoButton
              key={label}
              variant={isShown ? "soft" : "ghost"}
              href={address}
              aria-current={isShown}
            >
              {label}
            </SivoButton>
          )
        })}
      </SivoFlex>
    </SivoFlex>
  )
}

interface SectionProps {
  readonly view: GalleryView
  readonly section: GallerySection
}

/**
 * The view it gets already names this section and the theme of this column, which is what a frame
 * needs in its address to show the right example in the matching theme. Examples that are plain
 * functions are drawn in place. The others need `frameHeight`, since a frame does not grow with
 * its content.
 */
function Section({ view, section }: SectionProps) {
  return (
    <>
      <SivoTypographyH2 className="pb-4">{section.title}</SivoTypographyH2>
      {Object.entries(section.examples).map(([name, Example]) => (
        <div
          key={name}
          className="grid grid-cols-[112px_minmax(0,1fr)] gap-5 border-t border-default py-5"
        >
          <SivoTypographyH3 size="sm" weight="medium" variant="muted" className="leading-7">
            {name}
          </SivoTypographyH3>
          {typeof Example === "function" ? (
            <div className="min-w-0">
              <Example />
            </div>
          ) : (
            <div className="min-w-0 overflow-x-auto p-px">
              {/* oxlint-disable-next-line react/iframe-missing-sandbox -- it is this page once more */}
              <iframe
                title={name}
                src={addressOf({ ...view, example: name })}
                // A browser refuses what ten of them ask for at once.
                loading="lazy"
                style={{ height: Example.frameHeight }}
                className={cn(
                  "w-full rounded-card-md ring-1 ring-default",
                  Example.isWindow && "min-w-250"
                )}
              />
            </div>
          )}
        </div>
      ))}
    </>
  )
}
