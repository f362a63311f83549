/** Returns a price as the store of the phone's country has it. The American store has its own prices. */
export function storePrice(price: number, region: string) {
  if (region === 'CN') {
    return { amount: price, currency: 'CNY', locale: 'zh-CN', formatted: `¥${price.toFixed(2)}` }
  }
  const amount = Math.round(price / 7) + 0.99
  return { amount, currency: 'USD', locale: 'en-US', formatted: `US$${amount.toFixed(2)}` }
}
