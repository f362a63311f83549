/** Turns off blurs and shadows on slow phones. */
export function useLightLook(): void {
  document.documentElement.classList.add('is-lite')
}
