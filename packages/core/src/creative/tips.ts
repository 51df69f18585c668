/** A trouble in the author's own words, and what may help. */
export interface TipTopic {
  /**
   * Lower case and without accents even where the title has them: "dialogo" stands for "Los
   * diálogos me suenan falsos". The ids in TIPS differ from one another, but neither the type nor
   * the test checks that, so compare them by hand when adding a topic.
   */
  readonly id: string;
  /**
   * Worded as the complaint itself. A new topic should name what feels wrong to the writer, not
   * the technique that answers it; the technique goes into the titles of its tips.
   */
  readonly title: string;
  /**
   * The test compares the lengths of these lists, topic by topic, with 2, 2, 2, 2, 2 and 3. Adding
   * or removing a tip, or moving the last topic, fails there until the expected numbers change
   * too. The type alone would accept an empty list.
   */
  readonly tips: readonly CraftTip[];
}

/**
 * A tip does not say which topic it belongs to; only the list it sits in tells. Code that hands a
 * single tip around has to bring the topic along if it needs it. All four texts are required, so a
 * tip without an exercise does not compile.
 */
export interface CraftTip {
  /**
   * Unique across all topics as the list stands, not just within one, though nothing enforces it.
   * It does not follow from the title: "por-lo-tanto" belongs to "Cambia «y luego» por «por eso»".
   * Rewording a title therefore does not call for a new id.
   */
  readonly id: string;
  /**
   * An instruction to the writer, such as "Entra tarde", where the title of the topic speaks in
   * the writer's own voice.
   */
  readonly title: string;
  /**
   * Says what goes wrong and why the advice helps, and leaves the doing to the exercise. It is one
   * plain string without line breaks or markup, so it reads as a single paragraph.
   */
  readonly body: string;
  /**
   * Something to do at once, on the writer's own pages or in a short new text, often with a limit
   * such as twenty minutes or five lines. It is plain text like the body.
   */
  readonly exercise: string;
}

/**
 * Typed as TipTopic, unlike STUCK_QUESTIONS, which keeps its literals: the ids are ordinary
 * strings here, so a misspelt one in other code would still compile. The readonly marks bind only
 * the type checker; the objects are not frozen, and whoever imports the list shares them.
 * Quotations inside the texts use « and », which need no escaping in these strings.
 */
export const TIPS: readonly TipTopic[] = [
  {
    id: "empezar",
    title: "No sé cómo empezar",
    tips: [
      {
        id: "entra-tarde",
        title: "Entra tarde",
        body: "Muchos comienzos calientan motores: despertar, clima, antecedentes. El lector no necesita saberlo todo para quedarse; le basta con una pregunta que quiera ver contestada. Los datos que hoy te parecen imprescindibles encontrarán su sitio más adelante.",
        exercise:
          "Tapa el primer párrafo y lee desde el segundo. Si se entiende, prueba a tapar también ese. Empieza donde ya no puedas quitar nada.",
      },
      {
        id: "empieza-por-otra",
        title: "Escribe antes otra escena",
        body: "La primera página es la más difícil porque todavía no sabes qué libro anuncia. Nadie te obliga a escribir en orden. Una escena que ya ves con claridad te dará la voz, y con la voz suele llegar el comienzo.",
        exercise:
          "Elige la escena que más ganas tengas de escribir y dedícale veinte minutos. Después apunta qué tendría que saber el lector para llegar hasta ella.",
      },
    ],
  },
  {
    id: "dialogo",
    title: "Los diálogos me suenan falsos",
    tips: [
      {
        id: "no-contestes",
        title: "No contestes a la pregunta",
        body: "En un diálogo de cartón cada réplica responde a la anterior. Las personas esquivan, cambian de tema, contestan a lo que temían oír. Lo que un personaje evita dice tanto como lo que cuenta.",
        exercise:
          "Toma un diálogo tuyo y borra una réplica de cada tres. Une los bordes con un gesto o con nada. Recupera solo las que de verdad eches en falta.",
      },
      {
        id: "manos-ocupadas",
        title: "Ocúpales las manos",
        body: "Dos personas que solo hablan flotan en el vacío. Dales una tarea: pelar naranjas, doblar sábanas, buscar unas llaves. La tarea marca las pausas y, cuando alguien la interrumpe, sabemos que algo le ha dolido.",
        exercise:
          "Reescribe una conversación importante mientras los dos montan un mueble al que le falta una pieza. Que el mueble no sea un símbolo: que estorbe.",
      },
    ],
  },
  {
    id: "mitad",
    title: "La mitad se me hace larga",
    tips: [
      {
        id: "por-lo-tanto",
        title: "Cambia «y luego» por «por eso»",
        body: "La parte central se hunde cuando las escenas solo se suceden. Si puedes desordenarlas y no pasa nada, les falta causa. Cada una debería ocurrir porque la anterior salió mal, o porque salió demasiado bien.",
        exercise:
          "Resume tus cinco últimas escenas en una línea cada una y escribe entre ellas «por eso» o «pero». Donde solo quepa «y luego», ahí está el bache.",
      },
      {
        id: "gasta-el-secreto",
        title: "Gasta el secreto",
        body: "A veces la mitad se alarga porque guardas lo mejor para el final. Prueba a contarlo ya. Un secreto descubierto da más trabajo que uno escondido: ahora todos tienen que vivir con él, y tú tendrás que inventar algo mejor.",
        exercise:
          "Escribe una página en la que tu gran revelación ocurra mañana mismo. No hace falta que la conserves. Mira qué problemas nuevos trae.",
      },
    ],
  },
  {
    id: "descripcion",
    title: "Mis descripciones quedan planas",
    tips: [
      {
        id: "que-mire-alguien",
        title: "Haz que mire alguien",
        body: "La lista de lo que hay en un cuarto se lee como un inventario. Quien entra con miedo busca la salida; quien debe dinero calcula lo que vale la lámpara. Escoge lo que ese personaje vería ese día y calla lo demás.",
        exercise:
          "Describe la misma cocina dos veces: primero la ve quien viene a comprar la casa y después quien se crio en ella. No repitas ningún detalle.",
      },
      {
        id: "detalle-que-sobra",
        title: "Busca el detalle que no encaja",
        body: "El lector ya sabe cómo es un hospital: no gastes tres líneas en el blanco de las paredes. Dale lo que no habría imaginado solo, una pecera sin peces o un paraguas abierto, y él pondrá el resto.",
        exercise:
          "Elige una descripción tuya y subraya lo que cualquiera habría supuesto. Bórralo. Añade una sola cosa que no tendría que estar ahí.",
      },
    ],
  },
  {
    id: "terminar",
    title: "No consigo terminar",
    tips: [
      {
        id: "vuelve-al-principio",
        title: "Relee el principio",
        body: "El final suele estar prometido en las primeras páginas. Allí hiciste una pregunta, quizá sin darte cuenta. No tienes que responderla como esperabas, pero sí demostrar que te acuerdas de ella.",
        exercise:
          "Lee tu primer capítulo y anota en una frase qué promete. Escribe tres finales de cinco líneas: uno que lo cumpla, otro que lo niegue y otro que lo cumpla tarde.",
      },
      {
        id: "corta-antes",
        title: "Corta antes de explicar",
        body: "Cuando cuesta poner el punto final, a menudo es que ya pasó. Tras el último hecho que cambia algo, lo demás suele ser el autor despidiéndose. Confía en que el lector se quede un rato solo con la historia.",
        exercise:
          "Lleva el cursor al final y sube párrafo a párrafo. En cada uno pregúntate si el libro podría acabar ahí. Quédate con el más temprano que dé un poco de vértigo.",
      },
    ],
  },
  {
    id: "bloqueo",
    title: "No avanzo y no sé por qué",
    tips: [
      {
        id: "escribe-la-queja",
        title: "Escribe la queja",
        body: "El bloqueo rara vez es falta de ideas. Suele ser una decisión que no quieres tomar, una escena que te aburre o algo que te da pudor contar. En cuanto le pones nombre, se vuelve una tarea como las demás.",
        exercise:
          "Durante cinco minutos, completa una y otra vez la frase «No quiero escribir esta escena porque…». Para cuando una respuesta te sorprenda.",
      },
      {
        id: "escribela-mal",
        title: "Escríbela mal adrede",
        body: "Es imposible corregir una página en blanco. Una versión torpe, con notas del tipo «aquí discuten», ya tiene orden, huecos y alguna frase que salvar. Mañana tendrás algo contra lo que escribir.",
        exercise:
          "Escribe la escena en diez minutos con todos los tópicos que se te ocurran. Luego marca lo que, pese a tus esfuerzos, ha quedado bien.",
      },
      {
        id: "retrocede",
        title: "Retrocede una escena",
        body: "Si hoy nada funciona, puede que el error esté en lo último que dabas por bueno: alguien cedió demasiado pronto o supo algo que no debía. La historia se ha parado para avisarte.",
        exercise:
          "Ve a la última escena que escribiste con gusto. Haz que termine al revés, en dos líneas, y mira si el camino se abre.",
      },
    ],
  },
];
