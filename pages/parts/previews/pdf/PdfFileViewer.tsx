/*
 * Lays out the PDF pane and what stands over it. usePdfPane ties the scrolling element to the PDF
 * library and returns the state that picks the overlay: a password form, a loader, or zoom buttons
 * with the page field. Zooming and page jumps go straight to the pane, while the place comes back
 * from the hook as props.
 */
import type { MouseEvent } from "react"
import { isWebUrl, nameOfPath } from "#shared/desktop/links/index.ts"
import { SivoZoomButtons, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useModuleLinkCommands, useOpenUriWith } from "../../links/index.ts"
import { PreviewFailure } from "../kit/PreviewFailure.tsx"
import type { PreviewProps } from "../PreviewProps.ts"
import { PdfPageField } from "./PdfPageField.tsx"
import { PdfPageLayer, type RenderPageLayer } from "./PdfPageLayer.tsx"
import { PdfPassword } from "./PdfPassword.tsx"
import { usePdfPane } from "./usePdfPane.ts"
import "./pdf.css"

export interface PdfFileViewerProps extends PreviewProps {
  readonly file: File
  readonly renderPageLayer?: RenderPageLayer | undefined
}

/** The pages of one file. */
export function PdfFileViewer({
  path,
  file,
  openOutside,
  onOpened,
  onFailed,
  renderPageLayer
}: PdfFileViewerProps) {
  const t = useTranslations("Previews")
  const name = nameOfPath(path)
  // Only whether there are layers matters to the hook; drawing them stays here.
  const hasLayers = renderPageLayer !== undefined
  const { containerRef, pane, status, question, place, pages } = usePdfPane({
    file,
    onOpened,
    onFailed,
    hasLayers
  })
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "chat_link", "toast")
  // Listens on the container in the capture phase, as the library makes the links itself and they
  // carry no handlers from here.
  const followLink = (event: MouseEvent) => {
    // The click may land on a child of the link, or on no link at all, which leaves url empty.
    const link = (event.target as Element).closest("a")
    const url = link && URL.parse(link.href)
    // Links within the file have the page's own address.
    if (!url || (isWebUrl(url) && url.origin === location.origin)) return
    // Otherwise the browser would open the link too, beside openUri.
    event.preventDefault()
    void openUri(url)
  }
  if (status === "failed") {
    return <PreviewFailure openOutside={openOutside}>{t("damaged", { name })}</PreviewFailure>
  }
  // The container is rendered during loading and the password question as well, beneath the
  // overlay. The library's viewer needs an element that is absolutely positioned, so keep that
  // class.
  return (
    <div className="group/preview relative isolate size-full bg-muted">
      <div
        ref={containerRef}
        role="document"
        aria-label={name}
        // Scrolls by the arrow keys.
        tabIndex={0}
        onClickCapture={followLink}
        className="absolute inset-0 overflow-auto -outline-offset-2"
      >
        <div className="pdfViewer pt-2.5" />
        {renderPageLayer &&
          pages.map((page) => (
            <PdfPageLayer key={page.pageNumber} renderPageLayer={renderPageLayer} {...page} />
          ))}
      </div>
      {question ? (
        <PdfPassword name={name} question={question} />
      ) : status === "loading" ? (
        <div className="absolute inset-0">
          <SivoLoaderCentered />
        </div>
      ) : (
        pane && (
          <SivoZoomButtons
            className="end-4 bottom-4 z-sticky"
            onZoom={(factor) => pane.zoomBy(factor)}
            onFit={() => pane.fit()}
          >
            <PdfPageField {...place} onGoTo={(pageNumber) => pane.scrollTo({ pageNumber })} />
          </SivoZoomButtons>
        )
      )}
    </div>
  )
}
