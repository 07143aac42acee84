/** The header alone decides how its pieces look. */
export function removeClassName<Props extends object>(props: Props): Omit<Props, "className"> {
  const { className: _, ...rest } = props as Props & { readonly className?: unknown }
  return rest
}
