/*
 * Centres a small loader in the space that its parent gives it.
 */
import { SivoTaskLoader } from "../../base/design-system/index.ts"

export const SharedCanvaLoading = () => (
  <div className="flex size-full items-center justify-center">
    <SivoTaskLoader variant="thinking" iconSize={16} />
  </div>
)
