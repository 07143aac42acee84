import { Component, type ReactNode } from "react"

interface PortraitBoundaryProps {
  /** The still face can take its place. */
  readonly onUnavailable: () => void
  readonly children: ReactNode
}

/** Where a portrait can't be drawn nothing stands, and the page goes on. */
export class PortraitBoundary extends Component<
  PortraitBoundaryProps,
  { readonly isGone: boolean }
> {
  override state = { isGone: false }

  static getDerivedStateFromError = () => ({ isGone: true })

  override componentDidCatch(): void {
    this.props.onUnavailable()
  }

  override render(): ReactNode {
    return this.state.isGone ? null : this.props.children
  }
}
