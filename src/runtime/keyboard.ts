/** The on-screen keyboard: its height and how pages make room for it. */

export function onKeyboardHeight(
  _handler: (event: { height: number; duration: number }) => void,
): () => void {
  return () => {}
}
export function getKeyboardHeight(): number {
  return 0
}
export function hideKeyboard(): void {}
export function getSoftInputMode(): string {
  return 'pan'
}
export function setSoftInputMode(_mode: 'nothing' | 'resize' | 'pan'): void {}
