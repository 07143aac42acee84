import { Direction } from "radix-ui"
import { Suspense } from "react"
import { SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CARD, type ClientCustomElement } from "../../../parts/markdown/index.ts"
import { ImageGallery } from "./ImageGallery.tsx"
import { LinkCards } from "./LinkCards.tsx"
import { ReferenceImage } from "./ReferenceImage.tsx"
import { RenderUi } from "./RenderUi.tsx"

/** Something in the text of an answer that is no text. */
export function CustomElementBlock({ element }: { readonly element: ClientCustomElement }) {
  // A card stands as the page does, whichever way the answer around it runs.
  const direction = Direction.useDirection()
  // Where no table follows, its title is nothing.
  if (element.type === "table-metadata") return null
  return (
    <span {...CARD} dir={direction}>
      {/* Pictures ask how the service hands them on. The text around them waits for nothing. */}
      <Suspense fallback={null}>
        <CustomElementBlockInternal element={element} />
      </Suspense>
    </span>
  )
}

function CustomElementBlockInternal({
  element
}: {
  readonly element: Exclude<ClientCustomElement, { type: "table-metadata" }>
}) {
  const t = useTranslations("Chat.message")
  switch (element.type) {
    case "image":
      return <ReferenceImage referenceId={element.attributes.referenceId} />
    case "link-cards":
      return <LinkCards referenceIds={element.attributes.referenceIds.map(String)} />
    case "image-gallery":
      return <ImageGallery referenceIds={element.attributes.referenceIds} />
    case "render_component":
      return <RenderUi component={element.attributes.component} />
    default:
      return (
        <SivoSkeleton className="flex h-16 w-full items-center justify-center">
          {t("unknown_element")}
        </SivoSkeleton>
      )
  }
}
