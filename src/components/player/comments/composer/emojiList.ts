/** The emoji for comments: what is used most, then faces, hands and hearts. */
export const commentEmojiList = [
  '👍 ❤️ 💯 🎉 👏 🙌 💪 🔥 👀 👻 🥳 😍 😂 😊 👌 🙏 ✌️ 🤟 🤘 🤙 👊 ✊ 🤝 💕 💖 ✨',
  '😀 😃 😄 😁 😆 😅 😇 🙂 🙃 😉 😌 🥰 😘 😗 😙 😚 😋 😛 😝 😜 🤪 🤨 🧐 🤓 😎 😏',
  '😒 😞 😔 😟 😕 🙁 ☹️ 😣 😖 😫 😩 🥺 😢 😭 😤 😠 😡 🤬 🤯 😳 🥵 🥶 😱 😨 😰 😥',
  '😓 🤔 🤭 🤫 🤥 😶 😐 😑 😬 🙄 😯 😦 😧 😮 😲 🥱 😴 🤤 😪 😵 🤐 🥴 🤢 🤮 🤧 😷',
  '🤒 🤕 🤑 🤠 😈 👿 👹 👺 🤡 💩 🤩 🤣 💀 ☠️ 👽 👾 🤖 🎃 😺 😸 😹 😻 😼 😽 🙀 😿',
  '😾 👋 🤚 🖐 ✋ 🖖 🤏 🤞 👈 👉 👆 🖕 👇 ☝️ 👎 🤛 🤜 👐 🤲 ✍️ 💅 🤳 🦾 🦵 🦿 🦶',
  '👂 🦻 👃 🧠 🦷 🦴 👁 👅 👄 💋 🩸 🧡 💛 💚 💗 💙 💜 🖤 🤍 🤎 💔 ❣️ 💞 💓 💘 💝',
].flatMap((row) => row.split(' '))
