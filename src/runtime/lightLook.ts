/** For phones that would stutter: no blurs, no shadows. */
export function useLightLook(): void {
  document.documentElement.classList.add('is-lite')
}
