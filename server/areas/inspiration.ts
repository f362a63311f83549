/** Ideas on the create tab, for users who don't know yet what to sing about. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { area } from '../area'
import { type Text, texts } from '../texts'

/**
 * Each entry pairs a short label with the longer request it stands for, which names a subject and
 * usually a style, instruments or a mood. An entry's position is its identity: the route derives
 * the id from it, and highlights and templates refer to it. Inserting an idea at the front would
 * give every later one a new id and move the highlights and templates to the wrong ideas. New
 * ideas therefore belong at the end, unless those numbers are adjusted too. The texts are in the
 * order English, Chinese, German, Arabic, and they are adapted rather than translated word for
 * word.
 */
const ideas: [label: Text, query: Text][] = [
  [
    texts('Rain on a tin roof', '铁皮屋顶上的雨', 'Regen auf dem Blechdach', 'مطر على سقف من صفيح'),
    texts(
      'A slow folk song about rain on a tin roof, the last night of summer, nobody wants to leave',
      '一首慢民谣：夏天最后一晚，雨落在铁皮屋顶上，谁也不想走',
      'Ein langsames Folk-Lied über Regen auf einem Blechdach, die letzte Nacht des Sommers, keiner will gehen',
      'أغنية فولك بطيئة عن المطر على سقف من صفيح، في آخر ليلة من الصيف، ولا أحد يريد الرحيل',
    ),
  ],
  [
    texts(
      'For my sister’s new city',
      '送给去新城市的妹妹',
      'Für die neue Stadt meiner Schwester',
      'لمدينة أختي الجديدة',
    ),
    texts(
      'My sister moves to another city on Friday. Warm, a little guitar, proud and not sad',
      '妹妹周五要搬去另一座城市。温暖，一点吉他，骄傲而不悲伤',
      'Meine Schwester zieht am Freitag in eine andere Stadt. Warm, ein bisschen Gitarre, stolz und nicht traurig',
      'تنتقل أختي إلى مدينة أخرى يوم الجمعة. دافئة، مع قليل من الغيتار، فخورة لا حزينة',
    ),
  ],
  [
    texts('A lullaby for the cat', '给猫的摇篮曲', 'Ein Schlaflied für die Katze', 'تهويدة للقطة'),
    texts(
      'A lullaby for a cat who only sleeps on laptops, soft piano, very serious about it',
      '给一只只肯睡在电脑上的猫写摇篮曲，轻柔的钢琴，一本正经',
      'Ein Schlaflied für eine Katze, die nur auf Laptops schläft, leises Klavier, ganz im Ernst',
      'تهويدة لقطة لا تنام إلا على الحواسيب، بيانو هادئ، وبكل جدية',
    ),
  ],
  [
    texts('The last tram home', '末班电车', 'Die letzte Bahn nach Hause', 'آخر ترام إلى البيت'),
    texts(
      'The last tram home after a good night: city lights, warm synths, a chorus to hum',
      '美好夜晚后的末班电车：城市灯光，温暖的合成器，可以哼的副歌',
      'Die letzte Straßenbahn nach einer guten Nacht: Lichter der Stadt, warme Synthesizer, ein Refrain zum Summen',
      'آخر ترام بعد ليلة جميلة: أضواء المدينة، وأصوات إلكترونية دافئة، ولازمة للدندنة',
    ),
  ],
  [
    texts('Thank you, Mr. Okafor', '谢谢您，老师', 'Danke, Herr Okafor', 'شكرًا يا أستاذ'),
    texts(
      'A thank-you song for the teacher who stayed after class with me, gospel choir in the end',
      '写给下课后总留下来陪我的老师的感谢歌，结尾加入合唱',
      'Ein Dankeslied für den Lehrer, der nach dem Unterricht mit mir dageblieben ist, am Ende ein Gospelchor',
      'أغنية شكر للمعلم الذي كان يبقى معي بعد الدرس، وفي نهايتها كورال',
    ),
  ],
  [
    texts('First snow', '初雪', 'Erster Schnee', 'أول ثلج'),
    texts(
      'First snow of the year seen from a kitchen window, quiet, with a cello',
      '从厨房窗口看到今年的第一场雪，安静，有大提琴',
      'Der erste Schnee des Jahres, vom Küchenfenster aus gesehen, leise, mit einem Cello',
      'أول ثلج في السنة من نافذة المطبخ، هادئة، مع تشيلو',
    ),
  ],
  [
    texts('Birthday, but honest', '诚实的生日歌', 'Geburtstag, aber ehrlich', 'عيد ميلاد بصراحة'),
    texts(
      'An honest birthday song: one year older, still no plan, and happy about it. Funny, indie rock',
      '一首诚实的生日歌：又老了一岁，还是没计划，但很开心。幽默的独立摇滚',
      'Ein ehrliches Geburtstagslied: ein Jahr älter, immer noch kein Plan, und froh darüber. Witziger Indie-Rock',
      'أغنية عيد ميلاد صريحة: كبرت سنة، وما زلت بلا خطة، وأنا سعيد بذلك. إندي روك مرحة',
    ),
  ],
  [
    texts(
      'A cat who hates Mondays',
      '讨厌星期一的猫',
      'Eine Katze, die Montage hasst',
      'قطة تكره أيام الاثنين',
    ),
    texts(
      'A cat who hates Mondays more than its human does, bossa nova with a grumpy voice',
      '一只比主人还讨厌星期一的猫，巴萨诺瓦，带点起床气的嗓音',
      'Eine Katze, die Montage noch mehr hasst als ihr Mensch, Bossa Nova mit mürrischer Stimme',
      'قطة تكره أيام الاثنين أكثر من صاحبها، بوسا نوفا بصوت متذمر',
    ),
  ],
  [
    texts('Wedding dance', '婚礼第一支舞', 'Hochzeitstanz', 'رقصة الزفاف'),
    texts(
      'A first dance for two people who met at a bus stop in the rain, slow waltz, strings',
      '写给在雨中公交站相遇的两个人的第一支舞，慢华尔兹，弦乐',
      'Ein erster Tanz für zwei, die sich im Regen an einer Haltestelle trafen, langsamer Walzer, Streicher',
      'رقصة أولى لاثنين التقيا تحت المطر في موقف الحافلات، فالس بطيء ووتريات',
    ),
  ],
  [
    texts('Road trip', '公路旅行', 'Roadtrip', 'رحلة بالسيارة'),
    texts(
      'Windows down, wrong turn, best day of the year. Bright country pop with handclaps',
      '摇下车窗，走错了路，却是今年最好的一天。明快的乡村流行，带拍手',
      'Fenster runter, falsch abgebogen, bester Tag des Jahres. Heller Country-Pop mit Klatschen',
      'النوافذ مفتوحة، ومنعطف خاطئ، وأجمل يوم في السنة. كانتري بوب مشرقة مع تصفيق',
    ),
  ],
  [
    texts(
      'Letter to my younger self',
      '写给年少的自己',
      'Brief an mein jüngeres Ich',
      'رسالة إلى نفسي الصغيرة',
    ),
    texts(
      'A letter to me at fifteen: it gets better, keep the guitar. Acoustic, close to the mic',
      '写给十五岁的自己：会好起来的，别丢掉吉他。木吉他，贴近话筒',
      'Ein Brief an mich mit fünfzehn: Es wird besser, behalt die Gitarre. Akustisch, nah am Mikrofon',
      'رسالة إليّ وأنا في الخامسة عشرة: سيتحسن كل شيء، احتفظ بالغيتار. أكوستيك، وقريبة من الميكروفون',
    ),
  ],
  [
    texts('Grandma’s kitchen', '外婆的厨房', 'Omas Küche', 'مطبخ جدتي'),
    texts(
      'Grandma’s kitchen on Sundays: steam, radio, flour everywhere. Old soul, brass',
      '星期天外婆的厨房：热气、收音机、到处是面粉。老派灵魂乐，铜管',
      'Omas Küche am Sonntag: Dampf, Radio, überall Mehl. Alter Soul mit Bläsern',
      'مطبخ جدتي يوم الجمعة: بخار ومذياع وطحين في كل مكان. سول قديم مع نحاسيات',
    ),
  ],
  [
    texts('One more lap', '再跑一圈', 'Noch eine Runde', 'لفة أخرى'),
    texts(
      'A running song for the last kilometre, fast drums, short lines, no excuses',
      '跑步最后一公里的歌，快速鼓点，短句，不找借口',
      'Ein Lied für den letzten Kilometer, schnelles Schlagzeug, kurze Zeilen, keine Ausreden',
      'أغنية للكيلومتر الأخير من الجري، طبول سريعة، وأسطر قصيرة، وبلا أعذار',
    ),
  ],
  [
    texts('The sea at six', '清晨六点的海', 'Das Meer um sechs', 'البحر في السادسة'),
    texts(
      'The sea at six in the morning with nobody there, ambient pop, breathy voice',
      '清晨六点空无一人的海边，氛围流行，气声',
      'Das Meer um sechs Uhr früh, niemand da, Ambient-Pop, gehauchte Stimme',
      'البحر في السادسة صباحًا ولا أحد هناك، بوب حالم وصوت هامس',
    ),
  ],
  [
    texts('We closed the café', '我们的咖啡馆打烊了', 'Unser Café hat zu', 'أغلقنا المقهى'),
    texts(
      'We closed our café after nine years. Jazz trio, smiling through it, names of the regulars',
      '开了九年的咖啡馆关门了。爵士三重奏，笑着说再见，唱出熟客的名字',
      'Nach neun Jahren haben wir unser Café geschlossen. Jazztrio, lächelnd, mit den Namen der Stammgäste',
      'أغلقنا مقهانا بعد تسع سنوات. ثلاثي جاز، بابتسامة، وبأسماء الزبائن الدائمين',
    ),
  ],
  [
    texts('Long distance', '异地恋', 'Fernbeziehung', 'حب عن بُعد'),
    texts(
      'Two time zones and one playlist. Soft R&B duet, calls that end with “you hang up first”',
      '两个时区，一份歌单。温柔的 R&B 对唱，每通电话都以“你先挂”结束',
      'Zwei Zeitzonen und eine Playlist. Sanftes R&B-Duett, Anrufe, die mit „leg du zuerst auf“ enden',
      'توقيتان وقائمة تشغيل واحدة. دويتو آر أند بي ناعم، ومكالمات تنتهي بـ«أغلق أنت أولًا»',
    ),
  ],
  [
    texts(
      'My dog’s heroic day',
      '我家狗的英勇一天',
      'Der Heldentag meines Hundes',
      'يوم كلبي البطولي',
    ),
    texts(
      'My dog stole a whole sandwich and feels like a hero. Epic film music, completely over the top',
      '我家狗偷走了一整个三明治，觉得自己是英雄。史诗电影配乐，夸张到底',
      'Mein Hund hat ein ganzes Sandwich gestohlen und fühlt sich als Held. Epische Filmmusik, völlig übertrieben',
      'سرق كلبي شطيرة كاملة ويشعر أنه بطل. موسيقى أفلام ملحمية ومبالغ فيها تمامًا',
    ),
  ],
  [
    texts('Night shift', '夜班', 'Nachtschicht', 'نوبة ليلية'),
    texts(
      'For everyone on the night shift while the city sleeps, lo-fi beat, kind words',
      '写给城市入睡时还在上夜班的人，lo-fi 节拍，温柔的话',
      'Für alle in der Nachtschicht, während die Stadt schläft, Lo-Fi-Beat, freundliche Worte',
      'لكل من يعمل ليلًا والمدينة نائمة، إيقاع لو-فاي وكلمات طيبة',
    ),
  ],
  [
    texts('The bench in the park', '公园长椅', 'Die Bank im Park', 'المقعد في الحديقة'),
    texts(
      'Two old friends on the same park bench for forty years, chanson with accordion',
      '两位老友在同一张公园长椅上坐了四十年，香颂，手风琴',
      'Zwei alte Freunde seit vierzig Jahren auf derselben Parkbank, Chanson mit Akkordeon',
      'صديقان قديمان على المقعد نفسه في الحديقة منذ أربعين عامًا، شانسون مع أكورديون',
    ),
  ],
  [
    texts('Exam week', '考试周', 'Prüfungswoche', 'أسبوع الامتحانات'),
    texts(
      'Exam week: coffee, panic, group chat at 3 a.m. Hyperpop, funny and fast',
      '考试周：咖啡、恐慌、凌晨三点的群聊。超流行，好笑又快',
      'Prüfungswoche: Kaffee, Panik, Gruppenchat um drei Uhr nachts. Hyperpop, lustig und schnell',
      'أسبوع الامتحانات: قهوة وذعر ودردشة جماعية في الثالثة فجرًا. هايبر بوب، مضحكة وسريعة',
    ),
  ],
  [
    texts(
      'A house with the lights on',
      '亮着灯的家',
      'Ein Haus, in dem noch Licht brennt',
      'بيت أضواؤه مضاءة',
    ),
    texts(
      'Coming home late and somebody left a light on for you. Piano ballad, big last chorus',
      '很晚回家，有人为你留了一盏灯。钢琴抒情曲，最后一段副歌很宏大',
      'Spät heimkommen, und jemand hat für dich das Licht angelassen. Klavierballade, großer letzter Refrain',
      'تعود متأخرًا وقد ترك لك أحدهم ضوءًا. بالاد بيانو بلازمة أخيرة كبيرة',
    ),
  ],
  [
    texts(
      'Sorry, I was wrong',
      '对不起，是我错了',
      'Entschuldige, ich lag falsch',
      'آسف، كنت مخطئًا',
    ),
    texts(
      'An apology that doesn’t explain anything away. Sparse guitar, one voice, short',
      '一句不找理由的道歉。简单的吉他，一个人的声音，短',
      'Eine Entschuldigung ohne Ausreden. Wenig Gitarre, eine Stimme, kurz',
      'اعتذار لا يبرر شيئًا. غيتار بسيط، وصوت واحد، وقصيرة',
    ),
  ],
  [
    texts(
      'Summer that never came',
      '没有到来的夏天',
      'Der Sommer, der nie kam',
      'الصيف الذي لم يأتِ',
    ),
    texts(
      'The summer we planned and never had, dream pop, sunny chords and sad words',
      '我们计划过却没有到来的夏天，梦幻流行，阳光的和弦和忧伤的词',
      'Der Sommer, den wir planten und nie hatten, Dream-Pop, sonnige Akkorde und traurige Worte',
      'الصيف الذي خططنا له ولم نعشه، دريم بوب، أنغام مشمسة وكلمات حزينة',
    ),
  ],
  [
    texts('Dance in the kitchen', '在厨房跳舞', 'Tanz in der Küche', 'رقص في المطبخ'),
    texts(
      'Dancing in the kitchen while the pasta boils over. Disco, bass first',
      '面条煮溢了我们还在厨房跳舞。迪斯科，贝斯领头',
      'In der Küche tanzen, während die Nudeln überkochen. Disco, der Bass zuerst',
      'نرقص في المطبخ بينما تفور المعكرونة. ديسكو، والباص أولًا',
    ),
  ],
]

/** Positions of the highlighted ideas in the list. */
const highlights = new Set([0, 6, 12])
/**
 * Ready-made variations of some ideas, each with a short title and a full request. The keys are
 * positions in the list above, counted from 0, and not the ids that the app receives: 2 is the
 * lullaby for the cat (id 3), 8 the wedding dance (id 9) and 9 the road trip (id 10). The number
 * of variations is free; the wedding dance has three, the other two have two each. Nothing checks
 * that a key fits its idea, so moving an idea means changing its key here, or the cat's lullabies
 * would be offered under another label. The type doesn't reveal that most positions have no entry.
 */
const templates: Record<number, { title: Text; text: Text }[]> = {
  2: [
    {
      title: texts('Soft', '轻柔', 'Sanft', 'ناعمة'),
      text: texts(
        'A soft lullaby for my cat, piano and humming, two short verses',
        '给我家猫的轻柔摇篮曲，钢琴和哼唱，两段短主歌',
        'Ein sanftes Schlaflied für meine Katze, Klavier und Summen, zwei kurze Strophen',
        'تهويدة ناعمة لقطتي، بيانو ودندنة، ومقطعان قصيران',
      ),
    },
    {
      title: texts('Grand', '宏大', 'Groß', 'فخمة'),
      text: texts(
        'A lullaby for my cat as if sung in an opera house, choir, thunder at the end',
        '像在歌剧院里唱给猫听的摇篮曲，合唱，结尾有雷声',
        'Ein Schlaflied für meine Katze wie in der Oper, mit Chor und Donner am Ende',
        'تهويدة لقطتي كأنها تُغنّى في دار الأوبرا، كورال ورعد في النهاية',
      ),
    },
  ],
  8: [
    {
      title: texts('Waltz', '华尔兹', 'Walzer', 'فالس'),
      text: texts(
        'A slow waltz for our first dance, strings, our names in the chorus',
        '我们第一支舞的慢华尔兹，弦乐，副歌里有我们的名字',
        'Ein langsamer Walzer für unseren ersten Tanz, Streicher, unsere Namen im Refrain',
        'فالس بطيء لرقصتنا الأولى، وتريات، واسمانا في اللازمة',
      ),
    },
    {
      title: texts('Surprise', '惊喜', 'Überraschung', 'مفاجأة'),
      text: texts(
        'A first dance that starts slow and turns into funk after one minute',
        '第一支舞：慢慢开始，一分钟后变成放克',
        'Ein erster Tanz, der langsam beginnt und nach einer Minute zu Funk wird',
        'رقصة أولى تبدأ بطيئة ثم تصير فانك بعد دقيقة',
      ),
    },
    {
      title: texts('Just us', '只有我们', 'Nur wir', 'نحن فقط'),
      text: texts(
        'One guitar, one voice, the story of how we met at a bus stop',
        '一把吉他，一个声音，讲我们在公交站相遇的故事',
        'Eine Gitarre, eine Stimme, und wie wir uns an einer Haltestelle trafen',
        'غيتار واحد وصوت واحد وحكاية لقائنا في موقف الحافلات',
      ),
    },
  ],
  9: [
    {
      title: texts('Sunrise', '日出', 'Sonnenaufgang', 'شروق'),
      text: texts(
        'Driving towards the sunrise with my best friends, bright pop, big chorus',
        '和最好的朋友们迎着日出开车，明快流行，宏大副歌',
        'Mit den besten Freunden dem Sonnenaufgang entgegen, heller Pop, großer Refrain',
        'نقود نحو الشروق مع أعز الأصدقاء، بوب مشرقة ولازمة كبيرة',
      ),
    },
    {
      title: texts('Wrong turn', '走错路', 'Falsch abgebogen', 'منعطف خاطئ'),
      text: texts(
        'We took the wrong exit and found the best lake. Country, handclaps',
        '我们走错了出口，却找到了最美的湖。乡村，拍手',
        'Falsche Ausfahrt genommen und den schönsten See gefunden. Country, Klatschen',
        'أخذنا المخرج الخطأ فوجدنا أجمل بحيرة. كانتري مع تصفيق',
      ),
    },
  ],
}

/**
 * The callback takes no local state, unlike in areas that deal with users. The answer depends on
 * nothing but the constants above, so it needs no sign-in and has the same ideas in the same order
 * for everyone.
 */
export default area('/serv/api/v2', () => {
  const routes = new Hono()
  // Sends the whole list at once: there is no paging, and query parameters are not read. The list
  // is built anew for each request, which costs little with two dozen entries and leaves the
  // constants untouched.
  routes.get('/topics', (context) => {
    // Joins the three constants by position. The first idea, at index 0, gets id 1 and is
    // highlighted; it has no templates. The one at index 2 gets id 3, isn't highlighted and brings
    // two templates. Since ids start at 1 while both lookups use the index, passing the id to
    // either of them would pick the neighbouring idea. For ideas without templates the lookup
    // gives undefined and not an empty list, and JSON leaves such a property out, so whoever reads
    // the answer has to expect that templates may be missing.
    const topics = ideas.map(([label, query], index) => ({
      id: index + 1,
      label,
      type: 'idea',
      query,
      highlight: highlights.has(index),
      templates: templates[index],
    }))
    // The labels, queries and templates are still Text objects with all their languages at this
    // point. No language is chosen in this route; the objects go to answer as they are, together
    // with the context of the request.
    return answer(context, topics)
  })
  return routes
})
