/** Ordinary words, names and places that the Spanish dictionary lacks. */
export const GOOD_WORDS: readonly string[] = words(`
  pingüino pingüinos ojito ojitos solito solita solitos solitas arroyuelo barbilampiño
  calabacín calabacines brócoli arepa arepas bacón beicon ceviche chimichurri donut donuts espresso
  kétchup kiwi kiwis mozzarella panqueque panqueques risotto sushi tónic gintonic
  anorak leggings quinqué quinqués ring toc vice
  bachata bulería bulerías cannabis ictus ébola ibuprofeno paramédico paramédica paramédicos snowboard surf
  narco narcos noir policiaco policiaca sociópata sociópatas thriller yonqui yonquis kung karate
  ciberpunk ciborg email emails hacker hackers hackear hardware hiperespacio intergaláctico intergaláctica
  multiverso nanobots online podcast router selfi selfis selfie selfies smartphone tablet tablets teletransporte
  videollamada videollamadas wasap wasaps covid
  archimago banshee distopía distópico distópica elfa elfas faérico feérico feérica goblin goblins grial grimorio
  grimorios guiverno hobbit hobbits kraken licántropo licántropos licántropa troll trolls vampira vampiras vampírico vampírica
  bacán boludo boluda boludos chévere güey laburo pelotudo pelotuda pibe piba pibes pibas quilombo jodidamente
  aló ey hey hmm jajaja jaja jeje mm mmm ooh psst puaf puaj shh
  Uds Vds min

  Adriana Aitana Amanda Amelia Anselmo Ariadna Aurelio Baltasar Berta Blas Camila Cayetana Cayetano Cecilia Ciro
  Constanza Cosme Damián Daniela Débora Dionisio Edgar Efraín Elías Emanuel Emma Enriqueta Estefanía Evaristo Ezequiel
  Fabián Federico Felipe Fermín Fernanda Fidel Florencia Gabriela Gaspar Genoveva Gertrudis Gisela Graciela Hernán
  Hilario Horacio Humberto Iker Iria Irma Isaías Jacinta Jimena Joaquina Joel Jonás Julia Julieta Lautaro Leandro
  Leonardo Leonor Leopoldo Leticia Liliana Lisandro Lola Lucas Luciana Luciano Lucrecia Maite Malena Marcela Marcelina
  Marcelo Marisol Matías Maximiliano Melchor Mireia Nahuel Nerea Noa Noemí Octavio Ofelia Olivia Omar Paco Paulina Petra
  Quique Rafaela Ramiro Regina Renata Rodolfo Rogelio Rosalía Rosalinda Rufino Ruth Sabrina Samuel Saúl Sofía Tadeo
  Tamara Tania Tobías Tomás Toribio Ulises Úrsula Valeria Vladimir Wenceslao Ximena Zacarías Zoe
  Aguirre Contreras Díaz Duarte Mendoza Quiroga Saavedra Salazar Valdés

  Acapulco Alpes Ámsterdam Andalucía Arequipa Atenas Bagdad Berlín Bogotá Boston Brooklyn Cairo Cali Cambridge Chicago
  Cusco Danubio Dublín Edimburgo Escandinavia Estambul Guadalquivir Guayaquil Himalaya Hollywood Iraq Jerusalén Lisboa
  Londres Managua Manhattan Medellín Menorca Miami Montevideo Moscú Nápoles Nilo Oaxaca Oxford Patagonia Pekín Praga Rin
  Sahara Sáhara Siberia Támesis Texas Tíbet Tijuana Tokio Tucumán Valparaíso Veracruz Viena Washington Yucatán
  Alá Cervantes Drácula Frankenstein Halloween Odiseo Troya Yahvé Zeus
`);

function words(text: string): string[] {
  return text.trim().split(/\s+/);
}
