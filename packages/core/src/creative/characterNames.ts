/** How the names of a character sound. */
export const NAME_TONES = ["common", "old", "invented"] as const;
/**
 * Derived from the list, so a new tone does not compile until NAME_PARTS has names for it.
 */
export type NameTone = (typeof NAME_TONES)[number];

/**
 * The two lists are drawn from independently: rollName takes one entry of each and puts a space
 * between them, so any first name must go with any last name of the same tone.
 */
export interface NameParts {
  /**
   * An entry may be more than one word, as "Tirso Vel" is.
   */
  readonly first: readonly string[];
  /**
   * Particles belong to the entry, in lower case, as in "de la Cueva". A finished name therefore
   * cannot be split back into its parts at the first or the last space.
   */
  readonly last: readonly string[];
}

/**
 * The test expects 60 first and 40 last names for common, and 60 and 30 for the other two, which
 * makes 2400, 1800 and 1800 combinations. Changing the length of a list means changing the test as
 * well. The lists are built once, when the module loads; list can be called here, above its
 * definition, because function declarations are hoisted.
 */
export const NAME_PARTS: Readonly<Record<NameTone, NameParts>> = {
  common: {
    first: list(`
      Lucía, Mateo, Valentina, Diego, Carmen, Andrés, Paula, Javier, Julieta, Tomás, Marina, Sergio, Camila, Hugo,
      Irene, Nicolás, Elena, Rubén, Noelia, Martín, Alba, Gonzalo, Renata, Iván, Claudia, Emilio, Sofía, Álvaro,
      Daniela, Joaquín, Nuria, Esteban, Victoria, Óscar, Ximena, Pablo, Rocío, Facundo, Laura, Adrián, Jimena, Raúl,
      Silvia, Bruno, Natalia, Ignacio, Teresa, Marcos, Abril, Santiago, Inés, Guillermo, Lorena, Samuel, Mónica,
      Leandro, Aitana, Félix, Beatriz, Simón
    `),
    last: list(`
      Herrera, Campos, Molina, Ferrer, Quiroga, Vidal, Navarro, Salas, Ibáñez, Rojas, Cabrera, Soler, Méndez, Prieto,
      Lozano, Arce, Benítez, Pardo, Gallardo, Rivas, Montes, Aguirre, Castaño, Duarte, Robles, Sandoval, Peralta,
      Otero, Miranda, Correa, Bravo, Escudero, Luna, Varela, Santos, Cordero, Figueroa, Marín, Tapia, Zamora
    `),
  },
  old: {
    first: list(`
      Eulalia, Fulgencio, Casilda, Leocadio, Remedios, Baldomero, Hortensia, Evaristo, Práxedes, Severino, Filomena,
      Anselmo, Brígida, Crisanto, Dorotea, Eustaquio, Obdulia, Hilario, Genoveva, Ildefonso, Jacinta, Ladislao,
      Escolástica, Melquiades, Leonor, Nicanor, Petronila, Onofre, Ramona, Pantaleón, Saturnina, Policarpo, Tomasa,
      Quintín, Urraca, Robustiano, Visitación, Sinforoso, Guiomar, Telesforo, Aldonza, Venancio, Balbina, Wenceslao,
      Cayetana, Zacarías, Domitila, Abundio, Eduvigis, Bonifacio, Fermina, Celedonio, Gertrudis, Desiderio, Higinia,
      Eleuterio, Isidora, Froilán, Mencía, Gumersindo
    `),
    last: list(`
      de la Cueva, Valdivieso, Ruiz de Lara, Bustamante, de los Olmos, Carvajal, Sáenz de Tejada, Alderete, del Castillo,
      Maldonado, Fernández de la Reguera, Barrionuevo, de la Torre, Villalobos, López de Ayuela, Peñaranda, del Río, Zúñiga,
      Díez de Ulzurrun, Saavedra, de la Serna, Portocarrero, Gil de Olmedo, Monteagudo, del Pozo, Argüelles,
      Martínez de Arrieta, Villaseñor, de Arellano, Cifuentes
    `),
  },
  invented: {
    first: list(`
      Aldren, Brisea, Caelmo, Dorenna, Eskar, Farivel, Gundrel, Halvia, Ilorán, Jassira, Kelmo, Lorinda, Maruen, Nerovia,
      Ondro, Perivel, Quiranda, Rodrel, Sivara, Tovián, Ulmera, Vesko, Wenna, Xarío, Yselda, Zorvel, Ambrel, Belisca,
      Corvino, Delmara, Edrán, Fioralba, Garrec, Hesperina, Irvando, Jorenka, Kaldés, Liriana, Morgrán, Naelis, Orsuán,
      Merinda, Radomel, Sabrenia, Tirso Vel, Urdina, Valdrán, Yorema, Zefrino, Asmira, Bronán, Cirenda, Duelmo, Evandra,
      Hildor, Isaura Nim, Lazarén, Mirtea, Nodrés, Talasia
    `),
    last: list(`
      Sombraclara, Val-Oren, de Tresríos, Ascuafría, Marejal, Ulzarque, Piedrahonda, de la Lumbre Vieja, Kerrián,
      Espinalba, Torvaleza, de Altamarga, Noctiluz, Brumadero, Asterval, Rompecirios, Ondarrés, Salvahierro, Melquirón,
      de las Nueve Puertas, Cenizal, Vadoseco, Irrundia, Cuervomayor, Hondalía, Zarzadulce, Orpimente, Valdegrís,
      Sietevelas, Marisombra
    `),
  },
};

function list(names: string): string[] {
  // Trimming first keeps the line break and indent after the opening backtick out of the first
  // name. The separator is a comma with whitespace after it, which also covers the wrapped lines,
  // while spaces within a name stay: "Val-Oren, de Tresríos" gives two names. A comma after the
  // last name would stay stuck to it, and an empty text would give one empty name, not an empty
  // list.
  return names.trim().split(/,\s+/);
}
