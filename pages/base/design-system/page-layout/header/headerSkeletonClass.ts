/** The shapes of the header's placeholders, each as high as what it stands for. */
export const HEADER_SKELETON_CLASS = {
  title: "my-1 h-6 w-56 max-w-full",
  description: "my-1 h-2.5 w-96 max-w-full",
  search: "h-7 w-full rounded-control"
}
