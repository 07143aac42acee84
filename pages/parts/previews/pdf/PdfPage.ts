/** In pixels at a zoom of 100. */
export interface PageDimensions {
  readonly nativeWidth: number
  readonly nativeHeight: number
}

/** In the scrolled content of its pane, in pixels. */
export interface ElementBox {
  readonly top: number
  readonly left: number
  readonly width: number
  readonly height: number
}

/** A page as it lies in the pane now. */
export interface PdfPage extends PageDimensions, ElementBox {
  /** From 1. */
  readonly pageNumber: number
}

export interface PlaceTarget {
  readonly pageNumber: number
  /** In parts of the page's width and height: 0 is the left or top edge, 1 the other one. */
  readonly point?: { readonly x?: number; readonly y: number }
}
