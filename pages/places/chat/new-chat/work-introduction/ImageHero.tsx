/** The picture of a step, in its frame. */
export const ImageHero = ({ src }: { readonly src: string }) => (
  <div className="aspect-25/11 overflow-hidden rounded-card-md">
    <img src={src} alt="" aria-hidden className="size-full object-cover" />
  </div>
)
